/*
 * Shows one photo of the panel enlarged and offers what can be done with it: put it on the open
 * page, swap it into the selected holder, jump to a page that uses it, or make an enhanced copy.
 * Which buttons appear follows from the photo, the editor's selection and the project's use
 * counts. Stepping and enhancing exchange the photo and keep the view open, while placing,
 * replacing and jumping to a page emit `closed`, so that the parent can take the view away.
 */
import { ChangeDetectionStrategy, Component, computed, inject, model, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Icon } from '#web/core/controls/icon';
import { photoOn } from '#web/document/changes';
import { canBeSeen, type PhotoRecord } from '#web/document/photo-record';
import { isContentLocked, type PageObject } from '#web/document/project';
import { PhotoThumb } from '#web/photos/library/photo-thumb';
import { LargeView, neighbour } from '../../large-view';
import { openPage } from '../../pages/page-commands';
import { ProjectSession } from '../../project-session';
import { PhotoIntake } from '../photo-intake';
import { replacePhoto } from '../place-photo';
import { ProjectPhotos } from '../project-photos';
import { putOnPage } from '../put-on-page';

/** Enlarged view of a photo in the panel, with buttons to use it on the open page. */
@Component({
  selector: 'app-photo-preview',
  imports: [LargeView, Icon, PhotoThumb, TranslatePipe],
  template: `
    <app-large-view
      [name]="photo().imageName"
      [steps]="photos.shown().length > 1"
      (stepped)="step($event)"
      (closed)="closed.emit()"
    >
      <app-photo-thumb [photo]="photo()" [size]="600" [alt]="photo().imageName" />
      <div action class="d-flex gap-2 flex-shrink-0">
        @if (filled()) {
          <button type="button" class="btn btn-outline-secondary btn-sm" (click)="replace()">
            {{ 'modal.replace_image' | translate }}
          </button>
        }
        @if (canPlace(photo())) {
          <button type="button" class="btn btn-outline-secondary btn-sm" (click)="add()">
            {{ 'modal.add_new_image' | translate }}
          </button>
        }
      </div>
      <div more class="d-flex flex-wrap align-items-center gap-2 mt-2 text-secondary text-nowrap">
        @if (uses(); as count) {
          {{ 'se.side_panel.no_of_times_text' | translate: { value1: count } }}
          @if (hasPages()) {
            <button type="button" class="btn btn-link p-0" (click)="showOnPage()">
              {{ 'se.side_panel.photo_where_used' | translate }}
            </button>
          }
        }
        @if (canPlace(photo())) {
          <button
            type="button"
            class="btn btn-light btn-sm ms-auto"
            [title]="'resources.enhanced_copy_tooltip' | translate"
            [attr.aria-disabled]="isEnhancing()"
            [attr.aria-busy]="isEnhancing()"
            (click)="enhance()"
          >
            <lib-icon name="sparkles" />{{ 'resources.enhanced_copy' | translate }}
          </button>
        }
      </div>
    </app-large-view>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PhotoPreview {
  private readonly session = inject(ProjectSession);
  protected readonly photos = inject(ProjectPhotos);
  private readonly intake = inject(PhotoIntake);
  /**
   * A model rather than an input, because `step` and `enhance` set it from inside. A parent with a
   * two-way binding receives the new photo.
   */
  readonly photo = model.required<PhotoRecord>();
  readonly closed = output();
  protected readonly canPlace = canBeSeen;
  protected readonly isEnhancing = signal(false);
  /**
   * If the kind of editor has a target of its own, `add` hands the photo to it instead of calling
   * `putOnPage`.
   */
  protected readonly target = this.session.kind.photoTarget;

  /** The selected holder, if its photo can be replaced. */
  protected readonly filled = computed(() => {
    // Only the first selected object counts. With an empty selection it is undefined, and the
    // button to replace stays hidden.
    const [object] = this.session.editor.selected();
    // A holder without a photo has no `currentImageName`, so there is nothing to replace in it.
    const mayTake = object?.elementType === 'image' && object.currentImageName && !isContentLocked(object);
    return mayTake && canBeSeen(this.photo()) ? object : undefined;
  });

  /** How often the photo is used on the pages. */
  protected readonly uses = computed(() => this.session.photos.uses().get(this.photo().Image));
  /** Photo prints have no page that could be opened. */
  protected readonly hasPages = computed(() => !!this.session.view.stage() || this.session.view.mode() === 'overview');

  /** Opens the next page after the open one that shows the photo. */
  protected showOnPage(): void {
    const { editor, view } = this.session;
    const { pages } = editor.project();
    // The search starts behind the open page and then wraps round. With pages A, B, C and B open,
    // `behind` is 2 and the order is C, A, B, C, so B itself is found only if no other page shows
    // the photo. If the open page isn't in the list, -1 + 1 = 0 starts at the first page.
    const behind = pages.findIndex(({ id }) => id === view.page()) + 1;
    const shows = (object: PageObject) => photoOn(object) === this.photo().Image;
    const next = [...pages.slice(behind), ...pages].find(({ objects }) => objects.some(shows));
    if (!next) return;
    openPage(this.session, next.id);
    const there = next.objects.find(shows);
    // The match may be something other than an image element. Then the page is opened with nothing
    // selected.
    editor.selection.set(there?.elementType === 'image' ? [there.elementId] : []);
    this.closed.emit();
  }

  protected step(by: 1 | -1): void {
    this.photo.set(neighbour(this.photos.shown(), this.photo(), by));
  }

  /** Shows an enhanced copy in place of the photo. The customer can go back to the photo to compare them. */
  protected async enhance(): Promise<void> {
    this.isEnhancing.set(true);
    const photo = this.photo();
    // The intake doesn't return the copy, so it is recognised afterwards by an `Image` that wasn't
    // in the project before.
    const before = new Set(this.photos.all().map(({ Image }) => Image));
    await this.intake.enhance(photo);
    this.isEnhancing.set(false);
    const copy = this.photos.all().find(({ Image }) => !before.has(Image));
    // There is no copy if enhancing failed, which the intake reports itself. If the customer has
    // stepped to another photo during the wait, that one stays open.
    if (copy && this.photo() === photo) this.photo.set(copy);
  }

  protected add(): void {
    if (this.target) this.target.add(this.session, [this.photo()]);
    else putOnPage(this.session, this.photo());
    this.closed.emit();
  }

  protected replace(): void {
    // `filled` has a value here, because the button is rendered only while it does.
    replacePhoto(this.session, this.filled()!, this.photo());
    this.closed.emit();
  }
}
