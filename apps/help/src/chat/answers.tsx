import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { figureText, qelBigDecimalToCurrency } from '@vandrel/framework/money';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { Fragment, useContext } from 'react';
import type { Activity, ChatCheckStub } from '../records/chat';
import { BeforeLeaveContext } from './before-leave-context';
import { hasLink, leaveHelpForLink, openMessageLink } from './links';
import type { Key } from './texts/en';

interface AnswerProps {
  message: Activity;
  testId: string;
}

/** Returns the check stubs that the message shows, or `undefined` if it shows none. */
function checkStubsIn({ customRender }: Activity): readonly ChatCheckStub[] | undefined {
  const { renderType = '', customRenderPayload } = customRender ?? {};
  if (renderType.toLowerCase() !== 'checkstubs') return undefined;
  if (!customRenderPayload || !('checkstubList' in customRenderPayload)) return undefined;
  return customRenderPayload.checkstubList ?? [];
}

/** An answer with more than text, such as a list of check stubs. */
export function SingleTurnActionMessage({ message, testId }: AnswerProps) {
  const checkStubs = checkStubsIn(message);
  return (
    <>
      <div data-testid={`${testId}.content`}>
        {checkStubs && (
          <CheckStubCard
            message={message}
            stubs={checkStubs}
            testId={`${testId}.content.checkStubs`}
          />
        )}
      </div>
      {!checkStubs && hasLink(message) && (
        <TakeMeThereButton message={message} testId={`${testId}.takeMeThere`} />
      )}
    </>
  );
}

function CheckStubCard({
  message,
  stubs,
  testId,
}: AnswerProps & { stubs: readonly ChatCheckStub[] }) {
  const text = useText<Key>();
  const dates = useDates();
  const beforeLeave = useContext(BeforeLeaveContext);
  const open = () => {
    beforeLeave();
    openMessageLink(message);
  };
  return (
    <table className="chat-stubs" data-testid={testId}>
      <thead>
        <tr>
          <th colSpan={2}>{text('chat.checkStubs')}</th>
        </tr>
      </thead>
      <tbody>
        {stubs.map((stub) => (
          <Fragment key={stub.checkNumber}>
            <tr>
              <th colSpan={2} scope="rowgroup">
                {dates.day(stub.checkDate)}
              </th>
            </tr>
            <tr>
              <td>
                <small>{text('chat.payPeriod')}</small>
                {dates.period(stub)}
              </td>
              <td>
                <small>{text('chat.netPay')}</small>
                {stub.netPay !== undefined &&
                  qelBigDecimalToCurrency(new BigDecimal(`${stub.netPay}`))}
              </td>
            </tr>
            <tr>
              <td colSpan={2}>
                <small>{text('chat.timeWorked')}</small>
                {stub.hoursWorked !== undefined &&
                  figureText(new BigDecimal(`${stub.hoursWorked}`))}
              </td>
            </tr>
          </Fragment>
        ))}
      </tbody>
      {hasLink(message) && (
        <tfoot>
          <tr>
            <td colSpan={2}>
              <ZrtButton role="link" data-variant="inline" onClick={open}>
                {text('chat.seeFullView')}
              </ZrtButton>
            </td>
          </tr>
        </tfoot>
      )}
    </table>
  );
}

function TakeMeThereButton({ message, testId }: AnswerProps) {
  const text = useText<Key>();
  const beforeLeave = useContext(BeforeLeaveContext);
  const go = () => {
    beforeLeave();
    void leaveHelpForLink(message);
  };
  return (
    <ZrtButton
      className="vcb-take-me-there-button"
      data-size="small"
      data-testid={testId}
      onClick={go}
    >
      {text('chat.takeMeThere')}
      <QelIcon name="arrow-line-right" />
    </ZrtButton>
  );
}
