import { observed } from '@vandrel/framework/observed';
import { checkFiles, type FileFault } from '@vandrel/framework/upload';
import { uniq } from 'es-toolkit';
import { addingAnalytics } from '../analytics';
import type { Key } from '../texts/en';
import type { AddingController } from './adding-controller';
import { fileLimits, NewFile, nameFault } from './new-file';

/**
 * A file of the wrong kind isn't refused when it is picked. It gets a row, and the row shows the
 * error.
 */
export type PickFault = Exclude<FileFault, 'wrongKind'>;

/**
 * The files that a user has picked for an upload, with valid names. `PickedFilesSection` shows
 * them.
 */
export class PickedFiles {
  /** What was wrong with the files that were picked last, and their names. */
  faults: readonly { fault: PickFault; names: readonly string[] }[] = [];

  /** True if the file belongs to a form. The user can't remove it or add others. */
  isFixed = false;
  /** True while the files' pages are checked before sending. */
  private isCheckingPages = false;

  constructor(
    readonly adding: AddingController<NewFile, any>,
    /** Returns true if readers have to sign the files. */
    private readonly areToSign = () => false,
  ) {
    observed(this);
  }

  get files(): readonly NewFile[] {
    return this.adding.entries.map(({ item }) => item);
  }
  get isRunning(): boolean {
    return this.isCheckingPages || this.adding.batch.isRunning;
  }
  /** True if there is something to send and no file has an error. */
  get isReady(): boolean {
    const { adding, faults, files, isRunning } = this;
    return (
      adding.waitingItems.length > 0 &&
      !isRunning &&
      faults.length === 0 &&
      files.every((file) => !this.faultOf(file))
    );
  }
  faultOf(file: NewFile): Key | undefined {
    const filesAbove = this.files.slice(0, this.files.indexOf(file));
    return nameFault(file, filesAbove) ?? (this.areToSign() ? file.signingFault : undefined);
  }

  async checkPages(): Promise<void> {
    this.isCheckingPages = true;
    await Promise.all(this.files.map((file) => file.checkPages()));
    this.isCheckingPages = false;
  }

  pick(picked: readonly File[]): void {
    const alreadyPicked = this.files.map(({ file }) => file);
    const faultsByFile = checkFiles(picked, fileLimits, alreadyPicked);
    const faults = uniq([...faultsByFile.values()].flat()) as PickFault[];
    this.faults = faults.map((fault) => {
      const files = picked.filter((file) => faultsByFile.get(file)?.includes(fault));
      return { fault, names: files.map(({ name }) => name) };
    });
    for (const { size } of picked)
      addingAnalytics.pick(this.adding.shelf?.view, this.files.length, size);
    const accepted = picked.filter((file) => !faultsByFile.has(file));
    this.adding.batch.add(accepted.map((file) => new NewFile(file)));
  }
  dismiss(fault: PickFault): void {
    this.faults = this.faults.filter((one) => one.fault !== fault);
  }
  setFixedFile(file: File): void {
    this.pick([file]);
    this.isFixed = true;
  }
  reset(): void {
    this.faults = [];
  }
}
