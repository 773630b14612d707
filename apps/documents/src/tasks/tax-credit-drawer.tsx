import '../parts/drawer.css';
import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import type { TaxCreditScreening } from '@vandrel/people/tax-credit';
import { QuonCloseBehavior } from '@vandrel/quon/react/close-behavior';
import { QuonHeroBanner } from '@vandrel/quon/react/hero-banner';
import { QuonIllustratedMessage } from '@vandrel/quon/react/illustrated-message';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { Key } from '../texts/en';
import { reasonIn, TaxCredit, taxCreditMessageArea } from './tax-credit';

/** Shows whether the company may get a tax credit for a new employee. */
export const TaxCreditDrawer = observer(function TaxCreditDrawer() {
  const text = useText<Key>();
  const screening = useController(() => new TaxCredit());
  const { load, windows, opening } = screening;
  const openButton = (
    <QelButton
      icon="linkout"
      text="documents.taxCredit.button_text"
      loading={opening.isRunning}
      onClick={() => void opening.run()}
    />
  );
  return (
    <DrawerFrame title="documents.taxCredit.drawer_header">
      <QelMessages id={taxCreditMessageArea} />
      <div className="documents-drawer">
        {windows.blockedUrl && (
          <QuonHeroBanner>
            <Picture slot="start" name="quon-i-shape-starshining-01" />
            <strong slot="caption">{text('documents.taxCredit.banner_title')}</strong>
            <span slot="description">{text('documents.taxCredit.banner_message')}</span>
            {openButton}
          </QuonHeroBanner>
        )}
        <QelLoad load={load}>
          {(result) => <Outcome {...result}>{!windows.blockedUrl && openButton}</Outcome>}
        </QelLoad>
      </div>
    </DrawerFrame>
  );
});

/** `children` is the button that opens the questions. */
function Outcome({
  isCompleted,
  ineligibleReason,
  children,
}: TaxCreditScreening & { children: ReactNode }) {
  if (isCompleted)
    return (
      <Card
        icon="check"
        caption="documents.taxCredit.card_content_header"
        text="documents.taxCredit.card_content"
      />
    );
  if (ineligibleReason !== undefined) return <Ineligible ineligibleReason={ineligibleReason} />;
  return (
    <Card
      icon="questions"
      caption="documents.taxCredit.open_header"
      text="documents.taxCredit.open"
    >
      {children}
    </Card>
  );
}

const ineligibleCards = {
  hireDatePassed: {
    icon: 'date',
    caption: 'documents.taxCredit.card_content_header_hire_date_passed',
    text: 'documents.taxCredit.card_content_hire_date_passed',
    close: 'documents.taxCredit.close_button_hire_date_passed',
  },
  notSetUp: {
    icon: 'check',
    caption: 'documents.taxCredit.card_content_header_no_wotc_screening',
    text: 'documents.taxCredit.card_content_no_wotc_screening',
    close: 'documents.taxCredit.close_button_no_wotc_screening',
  },
  other: {
    icon: 'check',
    caption: 'documents.taxCredit.other_header',
    text: 'documents.taxCredit.other',
    close: 'documents.taxCredit.close_button_no_wotc_screening',
  },
} as const satisfies Record<string, { icon: Icon; caption: Key; text: Key; close: Key }>;

function Ineligible({ ineligibleReason }: { ineligibleReason: string }) {
  const text = useText<Key>();
  const { close, ...card } = ineligibleCards[reasonIn(ineligibleReason) ?? 'other'];
  return (
    <Card {...card}>
      <QelButton kind="primary">
        <QuonCloseBehavior>{text(close)}</QuonCloseBehavior>
      </QelButton>
    </Card>
  );
}

const icons = {
  check: 'zarnet-g-glyph-notification-checked',
  date: 'quon-i-time-calendar-01',
  questions: 'quon-i-document-doclistpen-01',
};
type Icon = keyof typeof icons;

function Card({
  icon,
  caption,
  text: words,
  children,
}: {
  icon: Icon;
  caption: Key;
  text: Key;
  children?: ReactNode;
}) {
  const text = useText<Key>();
  return (
    <QuonIllustratedMessage>
      <Picture slot="top" name={icons[icon]} />
      <strong slot="caption">{text(caption)}</strong>
      <span slot="description">{text(words)}</span>
      {children}
    </QuonIllustratedMessage>
  );
}

const Picture = ({ slot, name }: { slot: string; name: string }) => (
  <span slot={slot} className="quon-illustration-circle">
    <svg zrt-icon="" aria-hidden="true">
      <use href={`#${name}`} />
    </svg>
  </span>
);
