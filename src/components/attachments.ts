import { onScopeDispose, watch } from 'vue'

/** A picture or a video that can be looked at. */
export interface Attachment {
  url: string
  type: 'image' | 'video'
}

/** A picture or a video that the dealer has chosen and not sent yet. */
export interface ChosenFile {
  file: Blob
  type: Attachment['type']
}

/**
 * Gives a function that makes an address for a file, so that a page can show it. The address is released once the file
 * is no longer among `files`.
 */
export function useFileAddresses(files: () => Blob[]) {
  const addresses = new Map<Blob, string>()

  function letGo(kept: Blob[]) {
    for (const [file, address] of addresses) {
      if (kept.includes(file)) continue
      URL.revokeObjectURL(address)
      addresses.delete(file)
    }
  }
  watch(files, letGo)
  onScopeDispose(() => letGo([]))

  return function addressOf(file: Blob): string {
    if (!addresses.has(file)) addresses.set(file, URL.createObjectURL(file))
    return addresses.get(file)!
  }
}
