import './check-stubs.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { codeText, useText } from '@vandrel/framework/locale';
import { figureText } from '@vandrel/framework/money';
import { accountNumberOf } from '@vandrel/payroll/account-number';
import { bigDecimalOf } from '@vandrel/payroll/figures';
import { processedCheckService } from '@vandrel/payroll/processed-checks';
import type { CheckStubDetails, CheckStubLine } from '@vandrel/payroll/records';
import { useEffect, useEffectEvent, useState } from 'react';
import { withHiddenPay } from '../shared/hidden-pay';
import { nameWithNumber } from '../shared/payees';
import { canOpenDocument, canVoid, openDocument, openVoidCheck } from './stub-actions';
import { StubAmount } from './stub-amount';
import type { Key } from './texts/en';

export interface CheckDetailsProps {
  caid: string;
  checkStubId: string;
  isAdmin: boolean;
  /**
   * True if a professional employer organization (PEO) serves the company. It voids the company's
   * checks itself.
   */
  isHro?: boolean;
  onCheckDetailsLoaded?(details: CheckStubDetails): void;
  /** Called when the user has seen the check. */
  updatePreviewStatus?(checkStubId: string): void;
}

async function loadDetails({
  caid,
  checkStubId: stubId,
  isAdmin,
}: CheckDetailsProps): Promise<CheckStubDetails> {
  const stub = await processedCheckService.stub({ clientId: accountNumberOf(caid), stubId });
  if (!isAdmin) return stub;
  const [stubWithHiddenPay] = await withHiddenPay(caid, [stub]);
  return stubWithHiddenPay!;
}

export function CheckDetails(props: CheckDetailsProps) {
  const { load } = useController(() => loadOnce(() => loadDetails(props)));
  return (
    <QelLoad load={load} header="stubs.detailsFailed" className="check-stub">
      {(stub) => <Details {...props} stub={stub} />}
    </QelLoad>
  );
}

type DetailsProps = CheckDetailsProps & { stub: CheckStubDetails };

function Details({
  caid,
  stub,
  isAdmin,
  isHro,
  onCheckDetailsLoaded,
  updatePreviewStatus,
}: DetailsProps) {
  const text = useText<Key>();
  const dates = useDates();
  const tellHost = useEffectEvent(() => {
    onCheckDetailsLoaded?.(stub);
    updatePreviewStatus?.(stub.id);
  });
  useEffect(() => tellHost(), []);
  const { status, checkDate, checkNumber, kind, startDate, endDate } = stub;
  return (
    <>
      {(status === 'VOID' || status === 'VOIDED') && (
        <QelAlert
          status={status === 'VOID' ? 'INFORMATION' : 'WARNING'}
          text={text(`stubs.about.${status}`, checkNumber ?? '–')}
        />
      )}
      <KeyFigures>
        <KeyFigure label="stubs.net">
          <StubAmount amount={stub.netPayAmount} />
        </KeyFigure>
        <KeyFigure label="stubs.gross">
          <StubAmount amount={stub.grossAmount} />
        </KeyFigure>
        {!stub.payee?.isVendor && (
          <>
            <KeyFigure label="stubs.taxes">
              <StubAmount amount={stub.taxAmount} />
            </KeyFigure>
            <KeyFigure label="stubs.deductions">
              <StubAmount amount={stub.deductionAmount} />
            </KeyFigure>
          </>
        )}
      </KeyFigures>
      <Facts align="end">
        <Fact label="stubs.payee">{isAdmin && nameWithNumber(stub.payee)}</Fact>
        <Fact label="stubs.checkDate">{dates.day(checkDate)}</Fact>
        <Fact label="stubs.payPeriod">{dates.period({ startDate, endDate })}</Fact>
        <Fact label="stubs.kind">{kind && codeText('stubs.kind.', kind)}</Fact>
        <Fact label="stubs.checkNumber">{checkNumber}</Fact>
      </Facts>
      <StubTable stub={stub} />
      <div className="check-stub-actions">
        {isAdmin && !isHro && canVoid(stub) && (
          <QelButton
            text="stubs.setUpAVoidItem"
            autoId="vandrel.app.checkStub.void"
            onClick={() => openVoidCheck(stub, 'CHECK_DETAILS')}
          />
        )}
        {canOpenDocument(stub) && (
          <QelButton
            icon="print-printer"
            text="stubs.openPdfItem"
            autoId="vandrel.app.checkStub.pdf"
            onClick={() => void openDocument(caid, stub)}
          />
        )}
      </div>
    </>
  );
}

/** The fields which say that all lines of a section are invalid. */
const invalidFields = {
  earnings: 'allEarningsAreInvalid',
  taxes: 'allWitholdingsAreInvalid',
  deductions: 'allDeductionsAreInvalid',
} as const;
const sections = ['earnings', 'taxes', 'deductions'] as const;
type Section = (typeof sections)[number];

const linesOf = (stub: CheckStubDetails, section: Section) => stub[section] ?? [];
/** If all lines of a section are invalid, the section says so when the user opens it. */
const canOpen = (stub: CheckStubDetails, section: Section) =>
  linesOf(stub, section).length > 0 || stub[invalidFields[section]] === true;

function StubTable({ stub }: { stub: CheckStubDetails }) {
  const text = useText<Key>();
  if (!sections.some((section) => canOpen(stub, section))) return null;
  return (
    <table className="check-stub-lines">
      <thead>
        <tr>
          <th scope="col">
            <span className="sr-only">{text('stubs.line')}</span>
          </th>
          <th scope="col">{text('stubs.thisCheck')}</th>
          <th scope="col">{text('stubs.yearToDate')}</th>
        </tr>
      </thead>
      {sections.map((section) => (
        <StubSection key={section} section={section} stub={stub} />
      ))}
    </table>
  );
}

function StubSection({ section, stub }: { section: Section; stub: CheckStubDetails }) {
  const text = useText<Key>();
  const [isFolded, setIsFolded] = useState(false);
  const isOpen = canOpen(stub, section) && !isFolded;
  const lines = linesOf(stub, section);
  return (
    <tbody>
      <tr>
        <th scope="rowgroup" colSpan={3}>
          <button
            type="button"
            aria-expanded={isOpen}
            disabled={!canOpen(stub, section)}
            onClick={() => setIsFolded(isOpen)}
          >
            {text(`stubs.${section}`)}
            <QelIcon name="arrow-line-down" />
          </button>
        </th>
      </tr>
      {isOpen && lines.map((line, index) => <StubLine key={index} line={line} />)}
      {isOpen && lines.length === 0 && (
        <tr>
          <th colSpan={3}>{text('stubs.invalid')}</th>
        </tr>
      )}
    </tbody>
  );
}

function StubLine({ line }: { line: CheckStubLine }) {
  const text = useText<Key>();
  const hours = bigDecimalOf(line.hours);
  return (
    <tr>
      <th scope="row">
        {line.name || '–'} {hours && <small>{text('stubs.hours', figureText(hours))}</small>}
      </th>
      <td>
        <StubAmount amount={line.amount} />
      </td>
      <td>
        <StubAmount amount={line.yearToDate} />
      </td>
    </tr>
  );
}
