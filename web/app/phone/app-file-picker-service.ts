/*
 * Wraps the phone shell's photo functions: one method settles the permission, the other opens the
 * picker without checking it.
 */
import { Injectable } from '@angular/core';
import { fileOf, photoAccess } from './phone-rules';

/** Gets photos of the phone, after the customer has allowed it. */
@Injectable({ providedIn: 'root' })
export class AppFilePickerService {
  private readonly shell = window.phoneShell!;

  async checkMediaPermission(): Promise<boolean> {
    try {
      let access = photoAccess(await this.shell.photoPermissions());
      // Asks at most once. Any result but "allowed", or an error, ends in the toast and false.
      if (access === 'askable') access = photoAccess(await this.shell.requestPhotoPermissions());
      if (access === 'allowed') return true;
    } catch (error) {
      console.error('Error checking/requesting media permission:', error);
    }
    this.shell.showToast('Permission not granted or denied. Please enable from  App settings.');
    return false;
  }

  async getSelectedImages(): Promise<File[]> {
    // A failure of the picker reaches the caller.
    return (await this.shell.pickImages()).map(fileOf);
  }
}
