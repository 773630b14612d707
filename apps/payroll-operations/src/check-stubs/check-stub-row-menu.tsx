import { QelIcon } from '@vandrel/framework/kit/icon';
import { useText } from '@vandrel/framework/locale';
import { ZrtBusyIndicator } from '@vandrel/zarnet/react/busy-indicator';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtMenu } from '@vandrel/zarnet/react/menu';
import { ZrtMenuitem } from '@vandrel/zarnet/react/menuitem';
import { ZrtPopup } from '@vandrel/zarnet/react/popup';
import { useState } from 'react';
import type { Key } from './texts/en';

const actions = {
  VIEW_DETAILS: { text: 'stubs.viewDetailsItem', id: 'viewDetails' },
  OPEN_PDF: { text: 'stubs.openPdfItem', id: 'openPdf' },
  SET_UP_A_VOID: { text: 'stubs.setUpAVoidItem', id: 'setUpAVoid' },
} as const satisfies Record<string, { text: Key; id: string }>;
export type StubAction = keyof typeof actions;

interface CheckStubRowMenuProps {
  isCheckVoidable: boolean;
  /** If it is missing, the check has a document. */
  hasDocument?: boolean;
  /** True if it is the user's own check, which they can't void. */
  isOwn?: boolean;
  /** The menu stays busy until the returned promise settles. */
  onItemClick(action: StubAction): unknown;
  testId?: string;
  disabled?: boolean;
  /** Names the check for screen readers. */
  about?: string;
}

export function CheckStubRowMenu({
  isCheckVoidable,
  hasDocument = true,
  isOwn = false,
  onItemClick,
  testId,
  disabled,
  about = '',
}: CheckStubRowMenuProps) {
  const text = useText<Key>();
  const [isBusy, setIsBusy] = useState(false);
  const idOf = (part: string) => testId && `${testId}.${part}`;
  const choose = async (action: StubAction) => {
    const work = onItemClick(action);
    if (!(work instanceof Promise)) return;
    setIsBusy(true);
    try {
      await work;
    } finally {
      setIsBusy(false);
    }
  };
  return (
    <ZrtPopup activation="menu" alignment="end">
      <ZrtButton
        slot="trigger"
        data-variant="compact-nobg"
        aria-label={`${text('stubs.buttonLabel')} ${about}`.trim()}
        data-testid={idOf('trigger')}
        disabled={disabled || isBusy}
      >
        {!isBusy && <QelIcon name="dots-three" />}
        <ZrtBusyIndicator busy={isBusy} data-testid={idOf('busyIndicator')}>
          <span slot="busy">{text('stubs.busy')}</span>
          <span slot="done">{text('stubs.done')}</span>
        </ZrtBusyIndicator>
      </ZrtButton>
      <ZrtMenu>
        {(Object.keys(actions) as StubAction[]).map((action) => {
          if (isOwn && action === 'SET_UP_A_VOID') return null;
          const label = text(actions[action].text);
          const isDisabled =
            (action === 'SET_UP_A_VOID' && !isCheckVoidable) ||
            (action === 'OPEN_PDF' && !hasDocument);
          return (
            <ZrtMenuitem
              key={action}
              data-close
              data-testid={idOf(actions[action].id)}
              disabled={isDisabled}
              aria-label={isDisabled ? `${label} - ${text('stubs.disabled')}` : label}
              onClick={() => void choose(action)}
            >
              {label}
            </ZrtMenuitem>
          );
        })}
      </ZrtMenu>
    </ZrtPopup>
  );
}
