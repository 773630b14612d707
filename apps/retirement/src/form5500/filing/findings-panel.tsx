import './filing.css';
import { useText } from '@vandrel/framework/locale';
import { QuonMessage } from '@vandrel/quon/react/message';
import { testId } from '@vandrel/quon/test-ids';
import { MessagePages } from '@vandrel/quon/view/message-pages';
import { TextWithLinks } from '@vandrel/quon/view/text-with-links';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { sortBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { Fragment, useEffect, useRef } from 'react';
import { useCarrierNameLookup } from '../carrier-select';
import { isRepeated } from '../questionnaire';
import type { Finding, FormSection } from '../records';
import { mayEdit } from '../shown';
import { type Form5500, useForm5500 } from '../wizard';
import { ids } from './ids';
import type { Key } from './texts/en';

const faultSeverities = ['error', 'stop', 'unprocessable'];
/** True if the finding has to be corrected before the return can be filed. */
export const isFault = ({ severity }: Finding): boolean => faultSeverities.includes(severity);

interface PanelProps {
  attachments?: boolean;
  review?: boolean;
}

function findingsFor(
  { findings, pageId }: Form5500,
  { attachments, review }: PanelProps,
): Finding[] {
  const isMeant = ({ isAttachmentsError, isReviewError, pageIds }: Finding) => {
    if (attachments) return isAttachmentsError;
    return review ? isReviewError : pageId !== undefined && pageIds.includes(pageId);
  };
  return sortBy(findings.filter(isMeant), ['severity']);
}

/** Shows the findings about the open page, the attachments or the whole return, one at a time. */
export const FindingsPanel = observer(function FindingsPanel(props: PanelProps) {
  const findings = findingsFor(useForm5500(), props);
  const panelRef = useRef<HTMLDivElement>(null);
  const seenCodes = useRef<readonly string[]>([]);
  const codes = findings.map(({ errorCode }) => errorCode).join('\n');
  useEffect(() => {
    const currentCodes = codes ? codes.split('\n') : [];
    const hasNew = currentCodes.some((code) => !seenCodes.current.includes(code));
    // Users who correct a finding stay where they are.
    if (hasNew) panelRef.current?.scrollIntoView({ behavior: 'smooth', block: 'nearest' });
    seenCodes.current = currentCodes;
  }, [codes]);
  if (findings.length === 0) return null;
  return (
    <div ref={panelRef} className="form5500-findings" data-testid={ids.FINDINGS.PANEL}>
      <MessagePages severities={findings.map(({ severity }) => severity)}>
        {(index) => <FindingMessage key={findings[index]!.errorCode} finding={findings[index]!} />}
      </MessagePages>
    </div>
  );
});

const FindingMessage = observer(function FindingMessage({ finding }: { finding: Finding }) {
  const text = useText<Key>();
  const form = useForm5500();
  const { message, fallbackMessage = '', severity } = finding;
  const mayDismiss = severity === 'warning' && form.canSave;
  return (
    <QuonMessage
      data-variant={isFault(finding) ? 'error' : 'warning'}
      data-testid={ids.FINDINGS.MESSAGE}
    >
      <strong slot="caption">
        {text(isFault(finding) ? 'form5500.finding.error' : 'form5500.finding.warning')}
      </strong>
      <div slot="description">
        <p>
          <TextWithLinks text={message || fallbackMessage} />
        </p>
        {mayDismiss && <p>{text('retirement.5500.generic.dolError.m3.warning.message')}</p>}
        <FindingSections finding={finding} />
      </div>
      {mayDismiss && (
        <ZrtButton
          slot="top-end"
          data-variant="primary"
          data-size="small"
          data-destructive
          data-testid={ids.FINDINGS.DISMISS}
          onClick={() => void form.dismissWarnings([finding])}
        >
          {text('retirement.5500.generic.dolError.m3.dismiss.button')}
        </ZrtButton>
      )}
    </QuonMessage>
  );
});

/**
 * Links to the sections of the open page that have to be corrected. The review has its own links
 * for each page.
 */
const FindingSections = observer(function FindingSections({ finding }: { finding: Finding }) {
  const text = useText<Key>();
  const { page, mode } = useForm5500();
  const { sectionIds, isAttachmentsError } = finding;
  const sections = sectionIds.flatMap(
    (id) => page?.sections.find(({ sectionId }) => sectionId === id) ?? [],
  );
  if (sections.length === 0 || (isAttachmentsError && mode === 'attach')) return null;
  if (isAttachmentsError)
    return <p>{text('retirement.5500.generic.dolError.m3.fixAttachments')}</p>;
  return (
    <p>
      {text('retirement.5500.generic.dolError.m3.associatedSections')}{' '}
      {sections.map((section, index) => (
        <Fragment key={section.sectionId}>
          {index > 0 && ', '}
          <SectionLink finding={finding} section={section} />
        </Fragment>
      ))}
    </p>
  );
});

const SectionLink = observer(function SectionLink({
  finding,
  section,
}: {
  finding: Finding;
  section: FormSection;
}) {
  const text = useText<Key>();
  const form = useForm5500();
  const { sectionId, displayName, componentType } = section;
  const carrierName = useCarrierNameLookup(form);
  const carrier = section.isSchedA ? finding.carrier : undefined;
  const ofCarrier = carrier === undefined ? '' : ` (${carrierName(carrier)})`;
  const name = (displayName || text('form5500.finding.section', sectionId)) + ofCarrier;
  const row = isRepeated(section) ? finding.row : undefined;
  const canOpen = componentType === 'GENERIC_SECTION' || row !== undefined;
  if (!canOpen || !mayEdit(form, section)) return name;
  const open = async () => {
    if (carrier !== undefined && carrier !== form.carrier) {
      await form.openCarrier(carrier);
      // If there were unsaved changes, the user may have decided to stay with the other carrier.
      if (carrier !== form.carrier) return;
    }
    form.openSection(row ? `${sectionId}.${row}` : `${sectionId}`);
  };
  return (
    <ZrtButton
      role="link"
      data-testid={testId(ids.FINDINGS.SECTIONS, `${sectionId}`)}
      onClick={() => void open()}
    >
      {name}
    </ZrtButton>
  );
});
