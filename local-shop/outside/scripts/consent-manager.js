/** Asks for the visitor's consent once. After a yes, runs everything that is waiting for it. */
(() => {
  const follow = (answer) => {
    if (answer !== 'yes') return;
    const waiting = window.didomiOnReady ?? [];
    // Later scripts that push a function have it run at once. The swap comes before the loop, so
    // that a function pushed by a waiting one runs too.
    window.didomiOnReady = { push: (start) => start() };
    waiting.forEach((start) => start());
  };
  const earlier = localStorage.getItem('consent');
  // A stored "no" also ends here, so the question isn't repeated.
  if (earlier) return follow(earlier);
  const bar = document.createElement('form');
  bar.style =
    'position:fixed;inset:auto 0 0;display:flex;gap:1rem;align-items:center;padding:1rem 1.5rem;background:#1c1f22;color:#fff;font:1rem system-ui';
  bar.innerHTML = `<span style="flex:1">May the shop measure how it is used?</span>
    <button value="no">No</button><button value="yes">Yes</button>`;
  bar.onsubmit = (event) => {
    event.preventDefault();
    bar.remove();
    // `submitter` is the clicked button, whose value is the answer.
    localStorage.setItem('consent', event.submitter.value);
    follow(event.submitter.value);
  };
  document.body.append(bar);
})();
