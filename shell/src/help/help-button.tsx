import { useController } from '@vandrel/framework/controller';
import { logAndSwallow } from '@vandrel/framework/errors';
import { EventingService, onBroadcast, onEvent, topics } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { useText } from '@vandrel/framework/locale';
import { findScreen, useManifestUpdates } from '@vandrel/framework/manifests';
import { observed } from '@vandrel/framework/observed';
import { htmlregistry } from '@vandrel/framework/page';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { Glyph } from '../frame/glyph';
import { showFetchFailure } from '../session/new-release';
import type { Key } from '../texts/en';
import { helpHomePaneId, helpNotFetchedEvent } from './help';

const { VANDREL_HELPCENTER_SHOW: show, VANDREL_HELPCENTER_HIDE: hide } = topics;

class HelpButtonController {
  private readonly eventing = inject(EventingService);
  /** True if help is open, according to the last event. */
  isHelpOpen = false;
  /** With this feature toggle, the button floats above the page and can be moved. */
  readonly useTabStyle = !isSwitchedOn('GLOBAL_CONTEXTUAL_HELP_FLOATING_FAB');

  constructor() {
    observed(this);
  }

  connect() {
    // A link may have opened help before this button was rendered.
    this.setHelpOpen(document.body.classList.contains('fab-container-open'));
    return [
      onEvent(show, () => this.setHelpOpen(true)),
      onEvent(hide, () => this.setHelpOpen(false)),
      onBroadcast(helpNotFetchedEvent, (error) => {
        this.setHelpOpen(false);
        void showFetchFailure(error);
      }),
    ];
  }

  async handleClick(): Promise<void> {
    const gaPayload = { dimension173: 'Explicit', dimension185: 'Fab Click' };
    // Ignores the error, because help has already shown it.
    await this.eventing
      .announce('FabController', this.isHelpOpen ? hide : show, { gaPayload })
      .catch(() => undefined);
  }

  private setHelpOpen(isHelpOpen: boolean) {
    this.isHelpOpen = isHelpOpen;
  }
}

export const HelpButton = observer(function HelpButton() {
  const text = useText<Key>();
  useManifestUpdates();
  const { isHelpOpen, useTabStyle, handleClick } = useController(() => new HelpButtonController());
  const button = useRef<HTMLButtonElement>(null);
  const isOffered =
    Object.hasOwn(htmlregistry.fabContexts, helpHomePaneId) &&
    findScreen('helpPanes', helpHomePaneId) !== undefined;
  useEffect(() => {
    if (!isOffered || useTabStyle) return;
    const ended = new AbortController();
    import('./floating')
      .then(({ makeDraggable }) => makeDraggable(button.current!, ended.signal))
      .catch(logAndSwallow('The button stays where it is.'));
    return () => ended.abort();
  }, [isOffered, useTabStyle]);
  return (
    isOffered && (
      <button
        ref={button}
        type="button"
        className={`icon-button ${useTabStyle ? 'tab-style' : 'help-button-floating'}`}
        data-vndlautoid="app.vandrel.landing.qel.fab"
        aria-expanded={isHelpOpen}
        aria-keyshortcuts={isHelpOpen ? 'F6' : undefined}
        // Ignores the second click of a double click, because it would close help again.
        onClick={({ detail }) => detail < 2 && void handleClick()}
      >
        {isHelpOpen ? <Glyph name="cross-close" /> : <Glyph app="help" />}
        <span className="sr-only">{text('qel.landing.help')}</span>
      </button>
    )
  );
});
