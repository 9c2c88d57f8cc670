import { ref } from 'vue'
import type { ContentItem } from '@/features/content/content'
import type { ContentPage } from '@/features/content/contentPages'
import { useComments } from '@/features/content/useComments'

/** The one `CommentDrawer` of a list: `comment` opens it on a row. */
export function useCommentDrawer(page: ContentPage) {
  const commented = ref<ContentItem>()
  const isCommenting = ref(false)
  let place = 0
  const comments = useComments(
    () => commented.value!,
    page,
    () => place,
  )

  function comment(item: ContentItem, index: number) {
    commented.value = item
    place = index
    isCommenting.value = true
    void comments.open()
  }

  return { comments, isCommenting, comment }
}
