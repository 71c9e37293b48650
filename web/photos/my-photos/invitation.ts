/*
 * Presents a shared album as a stack of three sheets beside the owner, the message and a button.
 * All content comes from the `album` input, and the button merely emits `accepted`, so accepting
 * the invitation and replacing this view are up to the parent. The owner and the message are left
 * out if the album has none. Without a preview a blank sheet takes its place, so that the stack
 * still has the three children that the `nth-child` rotations address.
 */
import { ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { SharedPhotoAlbum } from '#web/api/records/photos';
import { Icon } from '#web/core/controls/icon';
import { Person } from '#web/core/controls/person';

/** Shown in place of an album's photos until the customer accepts the invitation. */
@Component({
  selector: 'app-invitation',
  imports: [Icon, Person, TranslatePipe],
  template: `
    <div class="sheets">
      <i></i><i></i>
      @if (album().previewURL; as picture) {
        <img [src]="picture" alt="" />
      } @else {
        <i></i>
      }
    </div>
    <div>
      <p class="text-secondary mb-2">
        {{ 'web.myphotos_albumlist_photocount' | translate: { d: album().imageCount } }}
      </p>
      <h2 class="h1 mb-3">{{ 'web.myphotos_subscribe_title' | translate }}</h2>
      @if (owner(); as address) {
        <app-person [address]="address" />
        <small class="text-secondary">{{ 'web.myphotos_shares_with_you' | translate }}</small>
      }
      @if (album().textMessages) {
        <p class="said">{{ album().textMessages }}</p>
      }
      <p class="text-secondary mt-3">{{ 'web.myphotos_subscribe_message' | translate }}</p>
      <button type="button" class="btn btn-primary btn-lg" (click)="accepted.emit()">
        {{ 'web.myphotos_subscribe_cta' | translate }} <lib-icon name="arrow-right" />
      </button>
    </div>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1.15fr) minmax(16rem, 1fr);
      align-items: center;
      gap: clamp(2rem, 5vw, 4.5rem);
      padding: 2rem clamp(1rem, 4vw, 4rem);
    }
    .sheets {
      position: relative;
      aspect-ratio: 3/2;
    }
    .sheets > * {
      position: absolute;
      inset: 0;
      width: 100%;
      height: 100%;
      object-fit: cover;
      background: var(--ground);
      border: 0.625rem solid #fff;
      border-radius: var(--r-paper);
      box-shadow: var(--sh-paper);
    }
    .sheets :nth-child(1) {
      rotate: -6deg;
    }
    .sheets :nth-child(2) {
      rotate: 4deg;
    }
    .sheets :nth-child(3) {
      rotate: -1deg;
    }
    small {
      margin-left: 2.625rem;
    }
    .said {
      margin: 1.25rem 0 0;
      padding-left: 1rem;
      border-left: 3px solid var(--brand-accent);
      font-size: var(--t-lg);
      white-space: pre-line;
    }
    @media (width < 860px) {
      :host {
        grid-template-columns: minmax(0, 1fr);
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class Invitation {
  /**
   * Required, because the template and `owner` read the album without checking that there is one.
   */
  readonly album = input.required<SharedPhotoAlbum>();
  /**
   * Carries no value: the parent has bound the album and so knows which one is meant.
   */
  readonly accepted = output();
  /**
   * The first entry marked "Yes" wins: for entries marked "No" and "Yes" this is the address of
   * the second. Without such an entry it is undefined, and the template omits both the person and
   * the line about sharing.
   */
  protected readonly owner = computed(() => this.album().email.find(({ Owner }) => Owner === 'Yes')?.displayEmail);
}
