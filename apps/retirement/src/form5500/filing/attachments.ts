import { Action } from '@vandrel/framework/action';
import { isRefusal, ValidationError } from '@vandrel/framework/errors';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { faultMessagesOf, uploadFault } from '@vandrel/framework/upload';
import { sortBy } from 'es-toolkit';
import { ask } from '../../shared/remote';
import {
  type AttachmentType,
  type FilingAttachments,
  filingRels,
  type MissingReason,
} from '../records';
import type { Form5500 } from '../wizard';

export type Attachment = FilingAttachments['attachments'][number];

/** The id of the auditor's report. Large plans need it. */
const auditId = 1;

/** Returns the auditor's report first, and then the others by name. */
const withAuditorsReportFirst = (types: readonly AttachmentType[]): AttachmentType[] =>
  sortBy(types, [
    ({ attachmentId }) => attachmentId !== auditId,
    ({ attachmentDescription }) => attachmentDescription,
  ]);

interface AttachmentChange {
  suffix?: string;
  body?: unknown;
  /** True if the loaded attachments already contain the change. */
  isDone(loaded: FilingAttachments): boolean;
}

export class Attachments {
  readonly load = new Load(() => this.read());
  /** The types of the next file. */
  chosenTypes: readonly AttachmentType[] = [];
  /** The id of the message area for errors about attachments. */
  readonly messages = 'form5500.attachments';
  readonly attaching = new Action((file: File) => this.attach(file), this.messages);
  readonly removing = new Action(
    (attachment: Attachment) => this.remove(attachment),
    this.messages,
  );
  readonly explaining = new Action((reason: MissingReason) => this.explain(reason), this.messages);

  constructor(private readonly form: Form5500) {
    observed(this);
  }

  connect() {
    return this.load.start();
  }

  get types(): AttachmentType[] {
    return withAuditorsReportFirst(this.load.value?.attachmentTypes ?? []);
  }
  get all(): readonly Attachment[] {
    return this.load.value?.attachments ?? [];
  }
  /** True if the auditor's report is missing. Small plans don't need it. */
  get isAuditMissing(): boolean {
    const audit = this.types.find(({ attachmentId }) => attachmentId === auditId);
    if (!audit || this.form.metadata.assetSchedule === 'I') return false;
    return !this.all.some(({ attachmentTypeCodes = [] }) =>
      attachmentTypeCodes.includes(audit.attachmentTypeCode),
    );
  }

  choose(types: readonly AttachmentType[]): void {
    this.chosenTypes = types;
  }

  private read(): Promise<FilingAttachments> {
    return ask.record<FilingAttachments>(this.form.filing, filingRels.form, {
      suffix: '/attachments',
    });
  }
  private async attach(file: File): Promise<void> {
    const body = new FormData();
    body.append('file', file);
    for (const { attachmentTypeCode } of this.chosenTypes)
      body.append('attachmentTypeCodes', attachmentTypeCode);
    const earlierIds = this.all.map(({ id }) => id);
    await this.change({
      body,
      isDone: ({ attachments = [] }) =>
        attachments.some(({ id, fileName }) => fileName === file.name && !earlierIds.includes(id)),
    });
    this.choose([]);
  }
  private remove({ id }: Attachment): Promise<void> {
    return this.change({
      suffix: `/${id}/removal`,
      isDone: ({ attachments = [] }) => !attachments.some((one) => one.id === id),
    });
  }
  private explain(reason: MissingReason): Promise<void> {
    return this.change({
      suffix: '/missing',
      body: { reason },
      isDone: ({ missingReason }) => missingReason === reason,
    });
  }

  /** Sends a change. If the response is lost, the list is loaded again to see if it was saved. */
  private async change({ suffix = '', body, isDone }: AttachmentChange) {
    const { load, form } = this;
    if (await form.endIfFiled()) throw form.error;
    const call = { suffix: `/attachments${suffix}`, method: 'POST', body } as const;
    try {
      const saved = await ask.maybe<FilingAttachments>(form.filing, filingRels.save, call);
      load.value = saved ?? (await this.read());
    } catch (error) {
      const fault = uploadFault(error);
      if (fault)
        throw new ValidationError('The file was not taken.', {
          severity: 'NONE',
          messageGroup: faultMessagesOf(fault),
        });
      if (isRefusal(error)) throw error;
      await load.keepAndLoad();
      if (load.state !== 'loaded' || !isDone(load.value!)) throw error;
    }
    void form.validate();
  }
}
