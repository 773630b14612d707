import './benchmarks.css';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { followLink } from '@vandrel/framework/follow-link';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelButton, type QelButtonProps } from '@vandrel/framework/kit/button';
import { DialogFrame, type DialogFrameProps } from '@vandrel/framework/kit/dialog-frame';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { useText } from '@vandrel/framework/locale';
import { qelCurrency } from '@vandrel/framework/money';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef, useState } from 'react';
import { BenchmarkController } from './benchmark-controller';
import type { BenchmarkApplication, CreditPrice } from './records';
import type { Key } from './texts/en';

interface BenchmarkButtonProps extends Omit<QelButtonProps, 'children' | 'text'> {
  /** The ID that tests and automation use. */
  id: string;
  text: Key;
}
export const BenchmarkButton = ({ id, text, ...button }: BenchmarkButtonProps) => (
  <QelButton {...button}>
    <span data-testid={`vandrel.app.compBenchmark.${id}`}>{useText<Key>()(text)}</span>
  </QelButton>
);

type Text = (key: Key, ...args: unknown[]) => string;
/** Returns a text like "2 years" or "18 months". */
function durationText(text: Text, months: number): string {
  const isInYears = months > 0 && months % 12 === 0;
  const count = isInYears ? months / 12 : months;
  const unit = isInYears ? 'year' : 'month';
  const unitText = text(count === 1 ? `benchmarks.${unit}` : `benchmarks.${unit}s`);
  return text('reportsDurationLabel', count, unitText);
}
/** The number of credits in a package, and its price. */
const packageOf = ({ basePriceInfo: { credits, price } }: CreditPrice) =>
  [credits, `$${qelCurrency(price)}`] as const;

const Frame = ({ children, ...frame }: DialogFrameProps) => (
  <DialogFrame {...frame}>
    <div className="benchmarks-screen">{children}</div>
  </DialogFrame>
);

interface ScreenProps {
  controller: BenchmarkController;
  onClose(): void;
}

export const BenchmarkDialog = observer(function BenchmarkDialog({
  data,
  hide,
  hold,
}: DialogProps<ClientSelectionItem>) {
  const controller = useController(() => new BenchmarkController(data));
  const { screen, isAccepted, buying } = controller;
  useLayoutEffect(() => hold(buying.isRunning), [hold, buying.isRunning]);
  const screens = {
    intro: Intro,
    benchmarks: undefined,
    buyCredits: BuyCredits,
    confirmPurchase: ConfirmPurchase,
    learnMore: LearnMore,
  };
  const OtherScreen = screens[screen];
  const onClose = () => hide();
  return (
    <>
      {isAccepted && (
        <div hidden={OtherScreen !== undefined}>
          <Benchmarks controller={controller} onClose={onClose} />
        </div>
      )}
      {OtherScreen && <OtherScreen controller={controller} onClose={onClose} />}
    </>
  );
});

const Intro = observer(function Intro({ controller, onClose }: ScreenProps) {
  const text = useText<Key>();
  const [isRead, setIsRead] = useState(false);
  const { terms, accepting } = controller;
  return (
    <Frame
      title={text('benchmarks.title')}
      actions={
        <>
          <QelButton kind="tertiary" text="benchmarks.close" onClick={onClose} />
          <BenchmarkButton
            id="benchmarkAgreement.learnMoreButton"
            text="learnMore"
            onClick={() => controller.show('learnMore')}
          />
          <BenchmarkButton
            id="benchmarkAgreement.acceptButton"
            kind="primary"
            text="benchmarks.accept"
            disabled={!isRead || !terms.value}
            loading={accepting.isRunning}
            onClick={() => void accepting.run()}
          />
        </>
      }
    >
      <QelMessages id="benchmarks" />
      <p>{text('benchmarks.intro')}</p>
      <QelLoad
        load={terms}
        header="benchmarks.termsFailed"
        autoId="vandrel.app.compBenchmark.benchmarkAgreement"
      >
        {({ agreement }) => (
          <div className="benchmarks-terms">
            <label className="qel-check">
              <input
                type="checkbox"
                data-testid="vandrel.app.compBenchmark.benchmarkAgreement.termsCheckbox"
                checked={isRead}
                onChange={({ target }) => setIsRead(target.checked)}
              />
              {text('benchmarks.agree')}
            </label>
            <BenchmarkButton
              id="benchmarkAgreement.termsLink"
              kind="tertiary"
              size="small"
              icon="link-out"
              text="benchmarks.terms"
              onClick={() => followLink(agreement!.url!)}
            />
          </div>
        )}
      </QelLoad>
    </Frame>
  );
});

const Benchmarks = observer(function Benchmarks({ controller, onClose }: ScreenProps) {
  const text = useText<Key>();
  const { balance, application } = controller;
  return (
    <Frame
      title={text('benchmarks.title')}
      actions={
        <>
          <BenchmarkButton
            id="learnMoreButton"
            kind="tertiary"
            text="learnMore"
            onClick={() => controller.show('learnMore')}
          />
          <QelButton text="benchmarks.close" onClick={onClose} />
        </>
      }
    >
      <QelLoad load={balance} header="benchmarks.creditsFailed" skeleton={null}>
        {(count) => (
          <p role="status">
            {count === 1 ? text('benchmarks.credit') : text('benchmarks.credits', count)}
          </p>
        )}
      </QelLoad>
      <QelLoad load={application} header="benchmarks.missing" text="benchmarks.missing.text">
        {(loaded) => <BenchmarkHost application={loaded} />}
      </QelLoad>
    </Frame>
  );
});

/** The element in which the benchmark service shows its own view. */
function BenchmarkHost({ application }: { application: BenchmarkApplication }) {
  const place = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => application.render(place.current!), [application]);
  return <div ref={place} className="benchmarks-host" />;
}

const features = ['featureBullet1', 'featureBullet2', 'featureBullet3'] as const;
function Features() {
  const text = useText<Key>();
  return (
    <>
      <strong>{text('featuresTitle')}:</strong>
      <ul className="benchmarks-features">
        {features.map((feature) => (
          <li key={feature}>
            <QelIcon name="control-checkmark" />
            {text(feature)}
          </li>
        ))}
      </ul>
    </>
  );
}

const BuyCredits = observer(function BuyCredits({ controller, onClose }: ScreenProps) {
  const text = useText<Key>();
  const { price } = controller;
  return (
    <Frame
      title={text('buyCreditsToContinue')}
      actions={
        <>
          <QelButton kind="tertiary" text="benchmarks.close" onClick={onClose} />
          <BenchmarkButton
            id="learnMoreButton"
            text="learnMore"
            onClick={() => controller.show('learnMore')}
          />
          <BenchmarkButton
            id="buyCreditsButton"
            kind="primary"
            text="buyCredits"
            disabled={!price.value}
            onClick={() => controller.show('confirmPurchase')}
          />
        </>
      }
    >
      <QelLoad load={price}>
        {(found) => (
          <p>
            <strong>{text('creditsPackageAmountValue', ...packageOf(found))}</strong>
            <br />
            {found.durationInMonths !== undefined &&
              text('creditsPackageDescription', durationText(text, found.durationInMonths))}
          </p>
        )}
      </QelLoad>
      <Features />
    </Frame>
  );
});

const ConfirmPurchase = observer(function ConfirmPurchase({ controller }: ScreenProps) {
  const text = useText<Key>();
  const { price, buying } = controller;
  return (
    <Frame
      title={text('buyCreditsConfirmTitle', ...packageOf(price.value!))}
      actions={
        <>
          <BenchmarkButton
            id="back"
            text="back"
            disabled={buying.isRunning}
            onClick={() => controller.back()}
          />
          <BenchmarkButton
            id="buyNow"
            kind="primary"
            text="buyNow"
            loading={buying.isRunning}
            onClick={() => void buying.run()}
          />
        </>
      }
    >
      <p>{text('buyCreditsConfirmDisclaimer')}</p>
    </Frame>
  );
});

function LearnMore({ controller }: ScreenProps) {
  const text = useText<Key>();
  return (
    <Frame title="learnMore" actions={<QelButton text="back" onClick={() => controller.back()} />}>
      <p>{text('benchmarks.intro')}</p>
      <Features />
    </Frame>
  );
}
