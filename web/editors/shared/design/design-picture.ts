import { ChangeDetectionStrategy, Component, computed, type ElementRef, input, signal, viewChild } from '@angular/core';
import { EnvironmentConfig } from '#web/core/edition/environment';

/** When the picture in a folder became another one. A count would begin anew with the program, and the browser keeps them. */
const renewed = signal<ReadonlyMap<string, number>>(new Map());

/** The picture in that folder is another one now: the one that is shown, and kept by the browser, is out of date. */
export const renewPicture = (folder: string): void => renewed.update((times) => new Map(times).set(folder, Date.now()));

/** The picture of a finished page, by the folder that the shop keeps it in. */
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
  /** Pixels of the longer side. */
  readonly size = input(300);
  protected readonly address = computed(() => {
    const folder = encodeURIComponent(this.folder());
    const sized = `fit-in/${this.size()}x${this.size()}/filters:format(webp)`;
    const time = renewed().get(this.folder());
    const version = time ? `?${time}` : '';
    return `${EnvironmentConfig.RESOURCE_URL_AMAZON_LAMDA}${sized}/idpages/${folder}/${folder}-content.jpg${version}`;
  });
}
