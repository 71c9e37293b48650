import { ChangeDetectionStrategy, Component, input, linkedSignal } from '@angular/core';
import type { ProjectListEntry } from '#web/api/records/projects';
import { Icon } from '#web/core/controls/icon';
import { EnvironmentConfig } from '#web/core/edition/environment';
import { traitsOf } from '#web/document/product-traits';

const { THUMB_BUCKET } = EnvironmentConfig;

/**
 * Returns the address of a stored project's picture. Saving the project doesn't change the file's address, so the time
 * of the last change, or a later one, makes the browser load the new picture.
 */
export function projectPicture({
  preview,
  albumCode,
  lastUpdateDate,
}: Pick<ProjectListEntry, 'preview' | 'albumCode' | 'lastUpdateDate'>): string {
  const file = traitsOf(preview).isPicturedByFront ? 'frontcover' : '1';
  return `${EnvironmentConfig.RESOURCE_URL_AMAZON}${THUMB_BUCKET}${albumCode}/Thumb/${file}.jpg?${encodeURIComponent(lastUpdateDate)}`;
}

/** A project shown as an object: its cover, or a sheet of paper if there is no picture. */
@Component({
  selector: 'app-project-picture',
  imports: [Icon],
  template: `
    @if (isMissing()) {
      <span class="piece sheet"><lib-icon name="photo" class="icon-lg" /></span>
    } @else {
      <span class="piece">
        <img [src]="picture()" alt="" loading="lazy" decoding="async" (error)="isMissing.set(true)" />
      </span>
    }
  `,
  styles: `
    :host {
      container-type: size;
      display: grid;
      place-items: center;
      width: 100%;
      height: 100%;
    }
    .piece {
      position: relative;
      display: block;
      transition: translate 0.3s var(--ease);
    }
    :host-context(button:hover) .piece {
      translate: 0 -4px;
    }
    img {
      display: block;
      max-width: 72cqw;
      max-height: 74cqh;
      border-radius: 1px;
      /* A shadow of the shape instead of the box, as some products are round. */
      filter: drop-shadow(0 2px 2px rgb(16 18 22 / 0.12)) drop-shadow(0 12px 10px rgb(16 18 22 / 0.2));
    }
    .sheet {
      display: grid;
      place-items: center;
      width: 50cqw;
      aspect-ratio: 4/3;
      background: var(--paper);
      box-shadow: var(--sh-lift);
      color: var(--ink-2);
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProjectPicture {
  readonly picture = input.required<string>();
  protected readonly isMissing = linkedSignal({ source: this.picture, computation: () => false });
}
