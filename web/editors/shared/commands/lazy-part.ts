import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, effect, input, signal, type Type } from '@angular/core';

/** A part of the toolbar that is loaded when it is first seen. */
@Component({
  selector: 'app-lazy-part',
  imports: [NgComponentOutlet],
  template: '<ng-container [ngComponentOutlet]="part()" />',
  styles: ':host { display: contents }',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LazyPart {
  readonly load = input.required<() => Promise<Type<unknown>>>();
  protected readonly part = signal<Type<unknown> | null>(null);

  constructor() {
    effect(() => void this.load()().then((part) => this.part.set(part)));
  }
}
