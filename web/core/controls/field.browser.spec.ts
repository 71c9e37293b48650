/*
 * Checks that a mistake finder can be called without an error after its component is destroyed.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { expect, it } from 'vitest';
import { mistakeFinder } from './field';

@Component({ template: '' })
class Form {
  /**
   * Created in a field initializer, where `inject` works.
   */
  readonly findMistake = mistakeFinder();
}

it('looks for no mistake in a form that was closed during a check', () => {
  const form = TestBed.createComponent(Form);
  form.destroy();
  expect(() => form.componentInstance.findMistake()).not.toThrow();
});
