import { afterNextRender, DestroyRef, ElementRef, inject, type Signal, signal } from '@angular/core';

/** Turns true when the component first becomes visible, so that content can be requested then. */
export function whenSeen(): Signal<boolean> {
  const element = inject<ElementRef<HTMLElement>>(ElementRef);
  const isSeen = signal(false);
  const sight = new IntersectionObserver((entries) => {
    if (!entries.some(({ isIntersecting }) => isIntersecting)) return;
    isSeen.set(true);
    sight.disconnect();
  });
  afterNextRender(() => sight.observe(element.nativeElement));
  inject(DestroyRef).onDestroy(() => sight.disconnect());
  return isSeen;
}
