import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { productKind } from '#web/document/product-traits';
import { isLocked } from '#web/document/project';
import { selectedKind, selectedObjects } from '#web/editors/shared/objects/rights';
import { ProjectSession } from '#web/editors/shared/project-session';

/** Tells beginners, who mostly make cards and wall pictures, what they can do with the object they chose. */
@Component({
  selector: 'app-hint-bubble',
  imports: [TranslatePipe],
  template: `
    @if (kind(); as kind) {
      <div role="status" [style.left.px]="middle()">
        <b>{{ 'save_design.tool_tip_title_' + kind | translate }}</b>
        {{ 'save_design.tool_tip_desc_' + kind | translate }}
      </div>
    }
  `,
  // Below the page, where it covers nothing of it.
  styles: `
    div {
      position: absolute;
      z-index: var(--z-objbar);
      bottom: 3.875rem;
      left: 50%;
      translate: -50%;
      padding: 0.25rem 0.875rem;
      border-radius: 99px;
      background: #1c1c1c;
      color: #fff;
      white-space: nowrap;
      pointer-events: none;
    }
    b {
      margin-right: 0.375rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HintBubble {
  private readonly session = inject(ProjectSession);
  /** The middle of the page, which makes room for the preview. */
  protected readonly middle = computed(() => {
    const box = this.session.stage()?.pageBox();
    return box && box.left + box.width / 2;
  });
  protected readonly kind = computed(() => {
    const { product, stage, zoom } = this.session;
    const selected = selectedObjects(this.session);
    // Who writes already needn't be told how to begin.
    if (stage()?.typingPlace()) return undefined;
    const isWanted = productKind(product().preview) === 'INPAGE' && selected[0]?.hasHint !== false && zoom() === 1;
    const kind = selectedKind(selected);
    // What is locked doesn't do what it would be told to.
    if (!isWanted || kind === 'group' || selected.some(isLocked)) return undefined;
    // There isn't always another background or overlay to choose: its panel has the name of its kind.
    const isChosen = kind === 'background' || kind === 'overlay';
    if (isChosen && !this.session.panels.offered().some(({ id }) => id === kind)) return undefined;
    return kind === 'placeholder' ? 'empty_image' : kind;
  });
}
