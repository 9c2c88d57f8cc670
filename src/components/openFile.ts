import { isDocument, openDocument } from '@/app/documents'
import { previewPictures } from '@/components/previewPictures'

/** Shows a file from the web: an Office or PDF file in the phone's viewer, any other as a picture. */
export const openFile = (url: string) => (isDocument(url) ? openDocument(url) : previewPictures([url]))
