import './more-rows.css';
import { ZrtSkeletalLoader } from '@vandrel/zarnet/react/skeletal-loader';
import { observer } from 'mobx-react-lite';
import { useEffect, useLayoutEffect, useRef } from 'react';
import type { Pages } from '../pages/pages';
import { useOwnText } from '../texts/texts';
import { QelButton } from './button';
import { Failure } from './failure';
import { type KitProps, outerProps } from './kit-props';

export interface MoreRowsProps extends Omit<KitProps, 'children'> {
  pages: Pick<Pages<any>, 'rows' | 'total' | 'hasMore' | 'state' | 'error' | 'isNew' | 'more'>;
  /** The title of the error message. A text key, or the text itself. */
  failed?: string;
}

/**
 * Placed below the rows of a `Pages`. It loads the first page, has a button for the next one, and
 * shows errors with a retry button.
 */
export const MoreRows = observer(function MoreRows({
  pages,
  failed = 'qel.core.error.notLoaded',
  ...outer
}: MoreRowsProps) {
  const own = useOwnText();
  const element = useRef<HTMLDivElement>(null);
  const wasPressed = useRef(false);
  const { rows, total, hasMore, state, error, isNew, more } = pages;
  useEffect(() => {
    if (state === 'idle') void more();
  }, [state, more]);
  useLayoutEffect(() => {
    if (state === 'loading' || !wasPressed.current) return;
    wasPressed.current = false;
    // After the last page, the button disappears, and the focus with it.
    if (document.activeElement === document.body) element.current?.focus({ preventScroll: true });
  }, [state]);

  const press = () => {
    wasPressed.current = true;
    return more();
  };
  const content = () => {
    if (state === 'failed')
      return (
        <Failure
          header={failed}
          error={error}
          action={{ text: 'qel.core.label.retry', run: press }}
        />
      );
    if (isNew) return <ZrtSkeletalLoader />;
    if (!hasMore) return null;
    return (
      <div className="qel-more-rows-next">
        {total !== undefined && (
          <small role="status">{own('qel.core.pages.shown', rows.length, total)}</small>
        )}
        <QelButton
          text="qel.core.pages.more"
          loading={state === 'loading'}
          onClick={() => void press()}
        />
      </div>
    );
  };
  return (
    <div ref={element} tabIndex={-1} {...outerProps('qel-more-rows', outer)}>
      {content()}
    </div>
  );
});
