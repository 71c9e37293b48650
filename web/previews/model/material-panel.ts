import { ChangeDetectionStrategy, Component, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Trial } from './model-materials';
import type { ProductScene } from './product-scene';

type Material = 'paper' | 'plastic' | 'metal' | 'glass';

const materials: Readonly<Record<Material, Trial>> = {
  paper: { metallic: 0, roughness: 0.6, isGlass: false },
  plastic: { metallic: 0, roughness: 0.3, isGlass: false },
  metal: { metallic: 1, roughness: 0.2, isGlass: false },
  glass: { metallic: 0, roughness: 0, isGlass: true },
};

/** Lets the shop's designers try other materials on a model. They copy the numbers into the product's settings. */
@Component({
  selector: 'app-material-panel',
  imports: [TranslatePipe],
  template: `
    <details>
      <summary class="btn btn-light btn-sm">{{ 'previewArea.material' | translate }}</summary>
      <select
        #choice
        class="form-select form-select-sm"
        [attr.aria-label]="'previewArea.material' | translate"
        (change)="tryOut(materials[$any(choice.value)])"
      >
        <option selected disabled value="">–</option>
        @for (name of names; track name) {
          <option [value]="name">{{ 'previewArea.material_' + name | translate }}</option>
        }
      </select>
      @for (name of sliders; track name) {
        <label>
          {{ 'previewArea.material_' + name | translate }}
          <output class="num">{{ trial()[name] }}</output>
          <input
            #slider
            type="range"
            class="form-range"
            min="0"
            max="1"
            step="0.05"
            [value]="trial()[name]"
            (input)="slide(name, slider.valueAsNumber)"
          />
        </label>
      }
    </details>
  `,
  styles: `
    label {
      display: grid;
      grid-template-columns: 1fr auto;
      margin-top: 0.25rem;
      font-size: var(--t-xs);
    }
    input {
      grid-column: 1 / -1;
    }
    select {
      margin-top: 0.25rem;
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MaterialPanel {
  readonly scene = input.required<ProductScene>();
  protected readonly materials: Readonly<Record<string, Trial>> = materials;
  protected readonly names = Object.keys(materials);
  protected readonly sliders = ['metallic', 'roughness'] as const;
  protected readonly trial = signal<Trial>(materials.paper);

  protected slide(name: (typeof this.sliders)[number], value: number): void {
    this.tryOut({ ...this.trial(), [name]: value });
  }

  protected tryOut(trial?: Trial): void {
    if (!trial) return;
    this.trial.set(trial);
    this.scene().tryOut(trial);
  }
}
