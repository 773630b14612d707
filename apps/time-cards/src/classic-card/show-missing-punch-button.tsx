import { QelButton } from '@vandrel/framework/kit/button';
import type { CardStage } from '../details/stage-controller';

/** Scrolls to the first missing punch of the time card and focuses it. */
export function ShowMissingPunchButton({ stage }: { stage: CardStage }) {
  const show = async () => {
    if (stage.foldedDays.size > 0) await stage.unfoldAll();
    const first = document.querySelector<HTMLElement>(
      '.card-punch[data-missing], .card-days [data-faulty]',
    );
    first?.scrollIntoView({ block: 'center' });
    first?.focus({ preventScroll: true });
  };
  return (
    <QelButton
      kind="tertiary"
      size="small"
      text="vandrel.app.time.card.classic.showMissing"
      onClick={() => void show()}
    />
  );
}
