import './list-panel-area.css';
import { rememberFocus } from '@vandrel/zarnet/component-utils';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect, useRef } from 'react';
import { isQuiet } from '../errors/errors';
import { useEscape } from '../escape/escape';
import { GlobalStateService } from '../global-state/global-state';
import { asChange, type HostedComponent } from '../hosted-component/hosted-component';
import { inject } from '../injector/injector';
import { ListPanelManager, type OpenPanel } from '../panels/panels';
import { ScreenView } from '../screens/screen-view';
import { useOwnText } from '../texts/texts';
import { IconButton } from './icon-button';

/**
 * Renders the list panel, beside the application and below the drawers. The frame around the
 * application contains it once.
 */
export const ListPanelArea = observer(function ListPanelArea() {
  const { panel } = inject(ListPanelManager);
  return panel && <ListPanel key={panel.key} panel={panel} />;
});

function ListPanel({ panel }: { panel: OpenPanel }) {
  const text = useOwnText();
  const element = useRef<HTMLElement>(null);
  useLayoutEffect(() => {
    const giveBack = rememberFocus();
    element.current?.focus({ preventScroll: true });
    return giveBack;
  }, []);

  const close = () =>
    inject(ListPanelManager)
      .closeListPanel()
      .catch((reason) => {
        if (!isQuiet(reason)) throw reason;
      });
  useEscape(element, close);
  const start = (hosted: HostedComponent) => {
    panel.hosted = hosted;
    return hosted.load(asChange(inject(GlobalStateService).getState()), undefined);
  };
  return (
    <aside
      ref={element}
      className="qel-list-panel"
      aria-label={text('qel.core.panel')}
      tabIndex={-1}
    >
      <header>
        <IconButton
          icon="cross-close"
          label={text('qel.core.label.close')}
          onClick={() => void close()}
        />
      </header>
      <ScreenView screen={panel} start={start} />
    </aside>
  );
}
