/*
 * Collects the names of a planner's family and turns them into columns. The dialog edits its own
 * list of rows, blank ones included, and returns the trimmed names when it closes. changeMembers()
 * opens it and writes the result to the project. askForFamily() goes through changeMembers() first
 * and falls back to numbered columns if the planner still has no members.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  signal,
  viewChildren,
} from '@angular/core';
import { NgbActiveModal } from '@ng-bootstrap/ng-bootstrap/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogHeader } from '#web/core/controls/dialog-header';
import { Icon } from '#web/core/controls/icon';
import { IconButton } from '#web/core/controls/icon-button';
import { membersOf, withMembers } from '#web/document/calendar/drawn/family';
import { isPlanner } from '#web/document/calendar/drawn/looks';
import type { FamilyMember, Project } from '#web/document/project';
import { ProjectSession } from '../project-session';
import { PrintedField } from '../texts/printed-field';

/**
 * Once there are this many rows, the Enter key no longer adds another.
 */
const MOST_MEMBERS = 8;
/**
 * Number of columns for a planner whose family wasn't entered.
 */
const USUAL_MEMBERS = 4;

/**
 * The random id tells rows apart while their names are empty or equal, and it stays the same when
 * a name changes.
 */
const newMember = (): FamilyMember => ({ id: crypto.randomUUID(), name: '' });

/** Asks for the family members who have a column in a planner. */
@Component({
  selector: 'app-members-dialog',
  imports: [DialogHeader, IconButton, Icon, PrintedField, TranslatePipe],
  template: `
    <form (submit)="$event.preventDefault(); apply()">
      <app-dialog-header>{{ 'lite.editor_family_members.title' | translate }}</app-dialog-header>
      <div class="modal-body d-grid gap-2">
        <p class="mb-2">{{ 'lite.editor_family_members.description' | translate }}</p>
        @for (member of members(); track member.id) {
          <div class="d-flex align-items-center gap-1">
            <input
              #field
              appPrinted
              class="form-control"
              maxlength="24"
              autocomplete="off"
              [value]="member.name"
              [placeholder]="'lite.editor_family_members.name_placeholder' | translate"
              [attr.aria-label]="'lite.editor_family_members.name_placeholder' | translate"
              (input)="rename(member, $any($event.target).value)"
              (keydown.enter)="proceed($event, member)"
            />
            <button
              appIcon="trash"
              [hint]="'lite.editor_family_members.remove' | translate"
              (click)="remove(member)"
            ></button>
          </div>
        } @empty {
          <p class="text-secondary mb-0">{{ 'lite.editor_family_members.empty' | translate }}</p>
        }
        <button type="button" class="btn btn-light me-auto" [attr.aria-disabled]="isFull()" (click)="add()">
          <lib-icon name="plus" />{{ 'lite.editor_family_members.add_member' | translate }}
        </button>
      </div>
      <div class="modal-footer border-0 pt-0">
        <button type="button" class="btn btn-outline-secondary" (click)="modal.dismiss()">
          {{ 'lite.editor_family_members.btn_cancel' | translate }}
        </button>
        <button type="submit" class="btn btn-primary" [disabled]="!named().length">
          {{ 'lite.editor_family_members.btn_apply' | translate }}
        </button>
      </div>
    </form>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class MembersDialog {
  protected readonly modal = inject(NgbActiveModal);
  private readonly session = inject(ProjectSession);
  protected readonly members = signal(firstMembers(this.session));
  /**
   * The members that would be applied. Rows with " Ann " and "" give a single member "Ann", who
   * keeps the id of her row.
   */
  protected readonly named = computed(() =>
    this.members().flatMap(({ id, name }) => (name.trim() ? { id, name: name.trim() } : [])),
  );
  protected readonly isFull = computed(() => this.members().length >= MOST_MEMBERS);
  private readonly fields = viewChildren<ElementRef<HTMLInputElement>>('field');

  constructor() {
    // Focuses the first empty field when fields appear or disappear, such as after add(). Typing
    // doesn't trigger it, because the value is read from the element and not from a signal.
    effect(() =>
      this.fields()
        .find(({ nativeElement }) => !nativeElement.value)
        ?.nativeElement.focus(),
    );
  }

  protected add(): void {
    this.members.update((members) => [...members, newMember()]);
  }
  protected rename({ id }: FamilyMember, name: string): void {
    // Keeps the name as typed, since trimming here would swallow the space between two words. The
    // unchanged id lets the template keep the same input element, and with it the cursor.
    this.members.update((members) => members.map((member) => (member.id === id ? { id, name } : member)));
  }
  protected remove({ id }: FamilyMember): void {
    this.members.update((members) => members.filter((member) => member.id !== id));
  }
  /** The Enter key moves to the next name. In an empty field, it submits the form. */
  protected proceed(event: Event, { name }: FamilyMember): void {
    // An Enter that confirms text in an input method isn't meant for the form. With a blank name,
    // the default action goes ahead and submits.
    if ((event as KeyboardEvent).isComposing || !name.trim()) return;
    const free = this.fields().find(({ nativeElement }) => !nativeElement.value);
    // With all eight rows filled there is nowhere to go, so Enter submits the form here too.
    if (!free && this.isFull()) return;
    // Stops the browser from submitting the form while the focus moves on.
    event.preventDefault();
    if (free) free.nativeElement.focus();
    else this.add();
  }
  protected apply(): void {
    const { kind, toasts } = this.session;
    // Too few names for this kind of product bring up a message and leave the dialog open, so the
    // names entered so far aren't lost.
    if (this.named().length < kind.minMembers) toasts.info('se.toastr.family_member_required_in_yearplanner');
    else this.modal.close(this.named());
  }
}

/** The planner's members, or two empty rows to begin with. */
function firstMembers({ editor }: ProjectSession): readonly FamilyMember[] {
  const { calendar } = editor.project();
  const members = calendar ? membersOf(calendar) : [];
  return members.length ? members : [newMember(), newMember()];
}

/**
 * True for a planner without members. Other calendars, and projects with no calendar, don't need a
 * family.
 */
const lacksFamily = ({ calendar }: Project): boolean =>
  !!calendar && isPlanner(calendar) && !membersOf(calendar).length;

/**
 * Asks for the family of a new planner. If the customer doesn't enter names, the columns are numbered until they do.
 */
export async function askForFamily(session: ProjectSession): Promise<void> {
  const { editor } = session;
  if (!lacksFamily(editor.project())) return;
  await changeMembers(session);
  // Gives columns named "1" to "4", each with an id of its own.
  const numbers = Array.from({ length: USUAL_MEMBERS }, (_, index) => ({ ...newMember(), name: String(index + 1) }));
  // Checks again on the project as it is after the dialog: if names were entered, it is returned
  // unchanged and the numbers are dropped.
  editor.amend((project) =>
    lacksFamily(project) ? { ...project, calendar: withMembers(project.calendar!, numbers) } : project,
  );
}

/** Asks for the family members and gives each of them a column. */
export async function changeMembers(session: ProjectSession): Promise<void> {
  const { editor } = session;
  editor.settle();
  const members = await session.dialog<readonly FamilyMember[]>(MembersDialog, { size: 'sm' });
  if (!members) return;
  // A function, because the project has to be read anew after the change. Going from ten dates to
  // eight means that some went with their members, and the customer is told.
  const dates = () => editor.project().calendar?.entries.length ?? 0;
  const before = dates();
  editor.change('family_members', (project) =>
    project.calendar ? { ...project, calendar: withMembers(project.calendar, members) } : project,
  );
  if (dates() < before) session.toasts.info('lite.editor_family_members.dates_removed');
}
