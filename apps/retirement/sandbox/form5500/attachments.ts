import type { AttachmentType, FilingAttachments } from '../../src/form5500/records';

export const auditorsReportCode = 'AO';
const attachmentTypes: AttachmentType[] = [
  {
    attachmentId: 1,
    attachmentDescription: 'Report of the independent auditor',
    attachmentTypeCode: auditorsReportCode,
  },
  {
    attachmentId: 2,
    attachmentDescription: 'Schedule of late contributions',
    attachmentTypeCode: 'LC',
  },
  {
    attachmentId: 3,
    attachmentDescription: 'Explanation of an amended return',
    attachmentTypeCode: 'AE',
  },
  { attachmentId: 4, attachmentDescription: 'Any other attachment', attachmentTypeCode: 'OT' },
];

export class Attachments {
  private attachments: FilingAttachments['attachments'] = [];
  private missingReason: FilingAttachments['missingReason'];
  private addedCount = 0;

  get all(): FilingAttachments {
    const { attachments, missingReason } = this;
    return { attachmentTypes, attachments, missingReason };
  }
  /** True if the report is attached, or if there is a reason why it is missing. */
  get hasAuditorsReport(): boolean {
    return (
      this.missingReason !== undefined ||
      this.attachments.some(({ attachmentTypeCodes }) =>
        attachmentTypeCodes.includes(auditorsReportCode),
      )
    );
  }

  /** Adds a file. Returns false if its type is unknown. */
  add(fileName: string, attachmentTypeCodes: readonly string[]): boolean {
    const areKnown = attachmentTypeCodes.every((code) =>
      attachmentTypes.some(({ attachmentTypeCode }) => attachmentTypeCode === code),
    );
    if (!areKnown || attachmentTypeCodes.length === 0) return false;
    this.addedCount += 1;
    this.attachments = [
      ...this.attachments,
      { id: `${this.addedCount}`, fileName, attachmentTypeCodes: [...attachmentTypeCodes] },
    ];
    if (attachmentTypeCodes.includes(auditorsReportCode)) this.missingReason = undefined;
    return true;
  }
  remove(id: string): void {
    this.attachments = this.attachments.filter((one) => one.id !== id);
  }
  explain(reason: unknown): boolean {
    if (reason !== 1 && reason !== 2) return false;
    this.missingReason = reason;
    return true;
  }
}
