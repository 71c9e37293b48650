import { Component } from '@angular/core';
import { RouterOutlet } from '@angular/router';

@Component({ selector: 'app-nimbra', imports: [RouterOutlet], template: '<router-outlet />' })
export class NimbraComponent {}
