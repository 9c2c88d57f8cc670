import { ref } from 'vue'
import type { ContentItem } from '@/features/content/content'
import type { ContentPage } from '@/features/content/contentPages'
import { useComments } from '@/features/content/useComments'

/** One `CommentDrawer` for all rows of a list. `comment` opens it with the comments on a row. */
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
