import { expect, test } from 'vitest';
import type { ModelLook } from '../preview-settings';
import { Engine, Scene, Vector3 } from './engine';
import { ProductCamera } from './product-camera';
import { stanceOf } from './stance';

/** A sheet that stands upright, and the space above it that a page passes when it goes over the top. */
const sheet = new Float32Array([-0.15, -0.21, 0, 0.15, 0.21, 0]);
const over = new Float32Array([-0.15, 0.21, 0.3, 0.15, 0.63, 0.1]);

test.each([
  ['moves away from a book to show its turning pages', 'PHOTOBOOK', true],
  ['keeps its distance from a wall calendar, whose pages turn over the top', 'WALLCALENDAR', false],
])('%s', (_, kind, drawsBack) => {
  const engine = new Engine(document.createElement('canvas'));
  const look = { lightIntensity: 1 } as ModelLook;
  const eye = new ProductCamera(new Scene(engine), look, stanceOf(kind, new Vector3(0.3, 0.42, 0.001), look));
  const distance = (passed?: Float32Array) => {
    const outline = { points: sheet, min: new Vector3(-0.15, -0.21, 0), max: new Vector3(0.15, 0.21, 0), passed };
    eye.watch({ outline, isOpen: true, isBehind: false });
    return eye.view.radius;
  };
  expect(distance(over) > 1.1 * distance()).toBe(drawsBack);
  engine.dispose();
});
