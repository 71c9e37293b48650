import { ChangeDetectionStrategy, Component, effect, input, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { MaterialPanel } from './material-panel';
import type { Pose, ProductScene } from './product-scene';

/** Lets the shop's designers choose the initial view of a model. They copy the numbers into the product's settings. */
@Component({
  selector: 'app-pose-panel',
  imports: [MaterialPanel, TranslatePipe],
  template: `
    <details (toggle)="read()">
      <summary class="btn btn-light btn-sm">{{ 'previewArea.initial_pos_title' | translate }}</summary>
      @for (name of names; track name) {
        <label>
          {{ labels[name] | translate }}
          <input
            #field
            type="number"
            step="0.01"
            class="form-control form-control-sm num"
            [value]="pose()?.[name]?.toFixed(2)"
            (input)="write(name, field.valueAsNumber)"
          />
        </label>
      }
    </details>
    <app-material-panel [scene]="scene()" />
  `,
  styles: `
    :host {
      position: absolute;
      left: 0.5rem;
      top: 3rem;
      z-index: 1;
    }
    label {
      display: flex;
      align-items: center;
      justify-content: space-between;
      gap: 0.5rem;
      margin-top: 0.125rem;
      font-size: var(--t-xs);
    }
    input {
      width: 4.5rem;
      min-height: 0;
      height: 1.625rem;
      margin-left: auto;
      padding: 0 0.25rem;
    }
  `,
  // The customer can also turn the model by hand, which changes the numbers.
  host: { '(document:pointerup)': 'read()', '(document:wheel)': 'read()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PosePanel {
  readonly scene = input.required<ProductScene>();
  protected readonly names = ['alpha', 'beta', 'radius', 'x', 'y', 'z', 'turningX', 'turningY', 'turningZ'] as const;
  protected readonly labels: Readonly<Record<keyof Pose, string>> = {
    alpha: 'previewArea.initial_pos_model_alpha',
    beta: 'previewArea.initial_pos_model_beta',
    radius: 'previewArea.initial_pos_model_radius',
    x: 'previewArea.initial_pos_vector3',
    y: '',
    z: '',
    turningX: 'previewArea.initial_pos_camera_vector3',
    turningY: '',
    turningZ: '',
  };
  protected readonly pose = signal<Pose | undefined>(undefined);

  constructor() {
    effect(() => this.read());
    effect((onCleanup) => onCleanup(letMove(this.scene())));
  }

  protected read(): void {
    this.pose.set(this.scene().pose);
  }

  protected write(name: keyof Pose, value: number): void {
    if (Number.isFinite(value)) this.scene().pose = { ...this.scene().pose, [name]: value };
  }
}

/** While Ctrl is pressed, the pointer moves the model instead of turning it. Returns a function that ends this. */
function letMove(scene: ProductScene): () => void {
  const { canvas } = scene;
  const end = new AbortController();
  const begin = (event: PointerEvent): void => {
    if (!event.ctrlKey || event.button !== 0) return;
    // The engine would otherwise turn the model.
    event.stopImmediatePropagation();
    event.preventDefault();
    canvas.setPointerCapture(event.pointerId);
    const gesture = new AbortController();
    const { signal } = gesture;
    const move = (next: PointerEvent): void => {
      next.stopImmediatePropagation();
      scene.shift(next.movementX, next.movementY);
    };
    canvas.addEventListener('pointermove', move, { signal, capture: true });
    for (const name of ['pointerup', 'pointercancel']) canvas.addEventListener(name, () => gesture.abort(), { signal });
  };
  canvas.addEventListener('pointerdown', begin, { signal: end.signal, capture: true });
  return () => end.abort();
}
