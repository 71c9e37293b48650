import { ChangeDetectionStrategy, Component, computed, type ElementRef, input, signal, viewChild } from '@angular/core';
import { EnvironmentConfig } from '#web/core/edition/environment';

/**
 * Time at which the picture in a folder was last replaced. A count would restart with the program, while the browser
 * still caches the old addresses.
 */
const renewed = signal<ReadonlyMap<string, number>>(new Map());

/** Reloads the picture in a folder after it was replaced, instead of using the browser's cache. */
export const renewPicture = (folder: string): void => renewed.update((times) => new Map(times).set(folder, Date.now()));

/** The picture of a design, identified by its folder in the shop. */
@Component({
  selector: 'app-design-picture',
  template: '<img #image [src]="address()" alt="" loading="lazy" draggable="false" />',
  styles: `
    :host {
      display: block;
      box-shadow: 0 0 0 1px var(--line);
      border-radius: var(--r-paper);
      overflow: hidden;
    }
    img {
      display: block;
      width: 100%;
      height: 100%;
      aspect-ratio: auto;
      object-fit: contain;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DesignPicture {
  readonly folder = input.required<string>();
  private readonly image = viewChild.required<ElementRef<HTMLImageElement>>('image');
  readonly picture = (): HTMLImageElement => this.image().nativeElement;
  /** Length of the longer side in pixels. */
  readonly size = input(300);
  protected readonly address = computed(() => {
    const folder = encodeURIComponent(this.folder());
    const sized = `fit-in/${this.size()}x${this.size()}/filters:format(webp)`;
    const time = renewed().get(this.folder());
    const version = time ? `?${time}` : '';
    return `${EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA}${sized}/idpages/${folder}/${folder}-content.jpg${version}`;
  });
}
