import './dialogs.css';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtDialog } from '@vandrel/zarnet/react/dialog';
import { observer } from 'mobx-react-lite';
import { Component, type CSSProperties, type PointerEvent, type ReactNode, useRef } from 'react';
import { Failure } from '../error-displays/failure';
import { useWholeClicks } from '../kit/whole-clicks';
import { useOwnText } from '../texts/texts';
import { Tracker } from '../tracking/tracking';
import type { IVandrelDialogService, OpenDialog } from './dialogs';

/** All open dialogs of the page. */
export const DialogArea = observer(function DialogArea({ service }: { service: IVandrelDialogService }) {
  useWholeClicks(() => service.dialogs);
  return service.dialogs.map((dialog) => <Dialog key={dialog.key} dialog={dialog} />);
});

function Dialog({ dialog }: { dialog: OpenDialog }) {
  const { end, definition } = dialog;
  const { view: View, data, name, appendClassName = '', variant, plain, width, showClose, closeByEscape, closeByDocument } = definition;
  const text = useOwnText();
  const outside = useOutsidePress(() => closeByDocument && end({ by: 'dismissal' }));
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
      data-lock-scroll={definition.lockScroll !== false}
      data-vndlautoid={name}
      onZrtEventDialogCancel={(event) => {
        if (event.target === event.currentTarget && !closeByEscape) event.preventDefault();
      }}
      // A form of method "dialog" in the view answers with the value of its button.
      onZrtEventDialogClose={({ target, currentTarget }) => {
        if (target !== currentTarget) return;
        const { returnValue } = currentTarget as HTMLElementTagNameMap['zrt-dialog'];
        end(returnValue ? { by: 'choice', value: returnValue } : { by: 'dismissal' });
      }}
      {...outside}
    >
      <div className="qel-dialog-view">
        <FailureBoundary onClose={() => end({ by: 'dismissal' })}>
          <View data={data} hide={(value) => end({ by: 'choice', value })} cancel={(reason) => end({ by: 'dismissal', reason })} />
        </FailureBoundary>
      </div>
      {showClose && (
        <ZrtButton
          className="qel-dialog-close"
          data-variant="compact-nobg"
          aria-label={text('qel.core.label.close')}
          onClick={() => end({ by: 'closeButton' })}
        >
          <svg zrt-glyph="" aria-hidden="true">
            <use href="#zarnet-g-glyph-cross-close" />
          </svg>
        </ZrtButton>
      )}
    </ZrtDialog>
  );
}

/** Both ends of the press must lie outside: marking a text may end there. */
function useOutsidePress(onPress: () => void) {
  const began = useRef(false);
  const isOutside = ({ nativeEvent: event }: { nativeEvent: MouseEvent }) => {
    const box = event.composedPath()[0];
    if (!(box instanceof HTMLDialogElement)) return false;
    const { left, right, top, bottom } = box.getBoundingClientRect();
    return event.clientX < left || event.clientX > right || event.clientY < top || event.clientY > bottom;
  };
  return {
    onPointerDown: (event: PointerEvent) => {
      began.current = isOutside(event);
    },
    onClick: (event: { nativeEvent: MouseEvent }) => {
      if (began.current && isOutside(event)) onPress();
    },
  };
}

/** A dialog whose view breaks must still let go of the page. */
class FailureBoundary extends Component<{ onClose(): void; children: ReactNode }, { hasFailed: boolean }> {
  override state = { hasFailed: false };
  static getDerivedStateFromError = () => ({ hasFailed: true });
  override componentDidCatch(error: unknown) {
    Tracker.errors.log(error);
  }
  override render() {
    if (!this.state.hasFailed) return this.props.children;
    return <Failure action={{ text: 'qel.core.label.close', run: this.props.onClose }} />;
  }
}
