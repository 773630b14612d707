import './dialogs.css';
import { ZrtDialog } from '@vandrel/zarnet/react/dialog';
import { observer } from 'mobx-react-lite';
import { type CSSProperties, type PointerEvent, useLayoutEffect, useRef, useState } from 'react';
import { autoIdProps } from '../auto-id/auto-id';
import { useDoubleClickGuard } from '../double-click-guard/double-click-guard';
import { logAndSwallow } from '../errors/errors';
import { FormManager } from '../forms/forms';
import { inject } from '../injector/injector';
import { Failure } from '../kit/failure';
import { IconButton } from '../kit/icon-button';
import { PlaceContext, placeOf } from '../place/place';
import { FailureBoundary } from '../screens/failure-boundary';
import { useOwnText } from '../texts/texts';
import { Tracker } from '../tracking/tracking';
import type { DialogEnding, IVandrelDialogService, OpenDialog } from './dialogs';

export const DialogArea = observer(function DialogArea({
  service,
}: {
  service: IVandrelDialogService;
}) {
  useDoubleClickGuard(() => service.dialogs);
  const locksScroll = service.dialogs.some(({ definition }) => definition.lockScroll !== false);
  // Set as an attribute on the page. A CSS rule that searches the page for an open dialog would be
  // evaluated at every key press.
  useLayoutEffect(() => {
    document.documentElement.toggleAttribute('data-lock-scroll', locksScroll);
  }, [locksScroll]);
  return service.dialogs.map((dialog) => <Dialog key={dialog.key} dialog={dialog} />);
});

function Dialog({ dialog }: { dialog: OpenDialog }) {
  const { end, definition } = dialog;
  const {
    view: View,
    data,
    name,
    appendClassName = '',
    variant,
    plain,
    width,
    showClose,
    closeId,
    closeByEscape,
    closeByDocument,
  } = definition;
  const text = useOwnText();
  const [held, hold] = useState<boolean | 'free'>(false);
  const isHeld = held === true;
  const [place] = useState(() => placeOf(name ?? ''));
  const content = useRef<HTMLDivElement>(null);
  const dismiss = () => end({ by: 'dismissal' });
  const leave = (ending: DialogEnding = { by: 'dismissal' }) => {
    const mayLeave =
      held === 'free' ? Promise.resolve() : inject(FormManager).mayClose(content.current!);
    void mayLeave.then(() => end(ending), logAndSwallow('The user stays.'));
  };
  const outsidePressProps = useOutsidePress(() => closeByDocument && !isHeld && leave());
  const style = width ? ({ '--qel-dialog-width': `${width}px` } as CSSProperties) : undefined;
  return (
    <ZrtDialog
      open
      modal
      className={`qel-dialog ${appendClassName}`}
      style={style}
      data-variant={variant}
      data-plain={plain}
      data-width={Boolean(width)}
      data-show-close={showClose}
      data-vndlautoid={name}
      onZrtEventDialogCancel={(event) => {
        if (event.target !== event.currentTarget) return;
        event.preventDefault();
        if (closeByEscape && !isHeld) leave();
      }}
      // A form with the method "dialog" in the view closes the dialog. The result is the value of
      // the pressed button.
      onZrtEventDialogClose={({ target, currentTarget }) => {
        if (target !== currentTarget) return;
        const { returnValue } = currentTarget as HTMLElementTagNameMap['zrt-dialog'];
        if (returnValue) end({ by: 'choice', value: returnValue });
        else dismiss();
      }}
      {...outsidePressProps}
    >
      <div ref={content} className="qel-dialog-view">
        {/* If the view can't be rendered, the user must still be able to close the dialog. */}
        <FailureBoundary
          onFailure={Tracker.errors.log}
          fallback={<Failure action={{ text: 'qel.core.label.close', run: dismiss }} />}
        >
          <PlaceContext value={place}>
            <View
              data={data}
              hide={(value) => end({ by: 'choice', value })}
              cancel={(reason) => end({ by: 'dismissal', reason })}
              leave={() => leave()}
              hold={hold}
            />
          </PlaceContext>
        </FailureBoundary>
      </div>
      {showClose && (
        <IconButton
          className="qel-dialog-close"
          {...autoIdProps(closeId)}
          icon="cross-close"
          label={text('qel.core.label.close')}
          aria-disabled={isHeld || undefined}
          onClick={() => isHeld || leave({ by: 'closeButton' })}
        />
      )}
    </ZrtDialog>
  );
}

/**
 * Calls `onPress` for a click that begins and ends outside the dialog. Selecting text may end
 * outside, and must not close the dialog.
 */
function useOutsidePress(onPress: () => void) {
  const beganOutside = useRef(false);
  const isOutside = ({ nativeEvent: event }: { nativeEvent: MouseEvent }) => {
    const box = event.composedPath()[0];
    if (!(box instanceof HTMLDialogElement)) return false;
    const { left, right, top, bottom } = box.getBoundingClientRect();
    return (
      event.clientX < left || event.clientX > right || event.clientY < top || event.clientY > bottom
    );
  };
  return {
    onPointerDown: (event: PointerEvent) => {
      beganOutside.current = isOutside(event);
    },
    onClick: (event: { nativeEvent: MouseEvent }) => {
      if (beganOutside.current && isOutside(event)) onPress();
    },
  };
}
