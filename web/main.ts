import { bootstrapApplication } from '@angular/platform-browser';
import { config } from '#web/app/config';
import { NimbraComponent } from '#web/app/root';

void bootstrapApplication(NimbraComponent, config);
