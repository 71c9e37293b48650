import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { productKind } from '#web/document/product-traits';
import { isLocked } from '#web/document/project';
import { selectedKind, selectedObjects } from '#web/editors/shared/objects/rights';
import { ProjectSession } from '#web/editors/shared/project-session';

/** Explains to beginners, who mostly make cards and wall pictures, what they can do with the selected object. */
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
  // Below the page, so that the bubble covers no part of it.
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
  /** Horizontal center of the page, which moves when the preview opens. */
  protected readonly middle = computed(() => {
    const box = this.session.view.stage()?.pageBox();
    return box && box.left + box.width / 2;
  });
  protected readonly kind = computed(() => {
    const { product, view } = this.session;
    const selected = selectedObjects(this.session);
    // Customers who are already typing need no hint.
    if (view.stage()?.typingPlace()) return undefined;
    const isWanted = productKind(product().preview) === 'INPAGE' && selected[0]?.hasHint !== false && view.zoom() === 1;
    const kind = selectedKind(selected);
    // The hint would describe things that a locked object doesn't allow.
    if (!isWanted || kind === 'group' || selected.some(isLocked)) return undefined;
    // Hints for a background or overlay need its panel, which some products don't offer. The panel's id is the object's
    // kind.
    const isChosen = kind === 'background' || kind === 'overlay';
    if (isChosen && !this.session.panels.offered().some(({ id }) => id === kind)) return undefined;
    return kind === 'placeholder' ? 'empty_image' : kind;
  });
}
