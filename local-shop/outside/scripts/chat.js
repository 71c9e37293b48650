/** Shows a chat button in the lower right corner. */
(() => {
  const chat = document.createElement('details');
  chat.style =
    'position:fixed;right:1rem;bottom:1rem;padding:0.625rem 1rem;border-radius:10px;background:#1c1f22;color:#fff;font:1rem system-ui';
  chat.innerHTML = '<summary>Chat</summary><p style="width:14rem">Nobody is here right now.</p>';
  document.body.append(chat);
})();
