import { bootstrapApplication } from '@angular/platform-browser';
import { config } from '#web/app/config';
import { NimbraComponent } from '#web/app/root';
import { dropDefaultLanguage } from '#web/core/edition/globals';

dropDefaultLanguage();
void bootstrapApplication(NimbraComponent, config);
