import { bootstrapApplication } from '@angular/platform-browser';
import { config } from '#web/app/config';
import { prepareDocument } from '#web/app/prepare-document';
import { NimbraComponent } from '#web/app/root';
import { restoreSession } from '#web/core/desktop/restore-session';

prepareDocument();
void restoreSession().then(() => bootstrapApplication(NimbraComponent, config));
