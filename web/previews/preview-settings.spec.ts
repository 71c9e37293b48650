import { expect, test } from 'vitest';
import { modelLook, paperSurface } from './preview-settings';

test('uses the surface of the product for values that a paper lacks', () => {
  const look = modelLook({ settings: { preview: [{ color: 'aabbcc', roughness: '0.3', clearCoat: 'true' }] } });
  expect(paperSurface({ colorCode: '{"color":"#112233","metallic":1}' }, look)).toEqual({
    color: '#112233',
    baseColor: '#ffffff',
    roughness: 0.3,
    metallic: 1,
    clearCoat: true,
  });
  expect(paperSurface({ colorCode: '' }, look)).toMatchObject({ color: '#aabbcc', metallic: 0 });
});
