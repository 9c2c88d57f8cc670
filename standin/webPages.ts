interface PageButton {
  id: string
  text: string
  /** The message that a tap on the button sends to the app. */
  message: object
}

/** A page of another web site, which the app shows within its own page. Its buttons send messages to the app. */
export const webPage = (title: string, text: string, buttons: PageButton[]) => `<!doctype html>
<html lang="zh-CN">
  <meta charset="UTF-8" />
  <meta name="viewport" content="width=device-width, initial-scale=1" />
  <title>${title}</title>
  <style>
    body { margin: 0; padding: 24px; font: 16px/1.6 sans-serif; text-align: center; }
    button { display: block; width: 100%; height: 48px; margin-top: 16px; font: inherit; }
  </style>
  <h1>${title}</h1>
  <p>${text}</p>
  ${buttons.map(({ id, text }) => `<button id="${id}">${text}</button>`).join('')}
  <script>
    for (const { id, message } of ${JSON.stringify(buttons)})
      document.getElementById(id).onclick = () => parent.postMessage(message, '*')
  </script>
</html>`
