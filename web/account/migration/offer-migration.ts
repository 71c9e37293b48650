import { inject } from '@angular/core';
import { NgbModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { ProfileStore } from '#web/api/session/profile-store';
import { ShopSettingsStore } from '#web/api/shop-settings';
import { hasWorkAtRisk } from '#web/core/leaving';
import { MigrationDialog } from './migration-dialog';

/**
 * Offers to move the account from the older shop, if the edition supports that and the customer hasn't done it yet. Not
 * while there is unsaved work, because the customer has to sign in again after the move.
 */
export async function offerMigration(): Promise<void> {
  const modals = inject(NgbModal);
  const [settings, profile] = await Promise.all([inject(ShopSettingsStore).load(), inject(ProfileStore).load()]);
  if (settings?.isMigrationActive !== 'Yes' || !profile.success || profile.data.migrated !== 'No') return;
  if (modals.hasOpenModals() || hasWorkAtRisk()) return;
  const dialog = modals.open(MigrationDialog, { centered: true, backdrop: 'static', keyboard: false });
  await dialog.result.catch(() => undefined);
}
