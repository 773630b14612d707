import { useController } from '@vandrel/framework/controller';
import { onEvent, sendEvent } from '@vandrel/framework/eventing';
import { PopupPanel } from '@vandrel/framework/kit/popup-panel';
import { useText } from '@vandrel/framework/locale';
import { findScreen, type LazyScreen, useManifestUpdates } from '@vandrel/framework/manifests';
import { observed } from '@vandrel/framework/observed';
import { pageVariables } from '@vandrel/framework/page';
import { OpenScreen, ScreenView } from '@vandrel/framework/screens';
import { Tracker } from '@vandrel/framework/tracking';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { currentAppDimension } from '../analytics/dimensions';
import { Glyph } from '../frame/glyph';
import type { Key } from '../texts/en';

const topic = 'VANDREL_TOGGLE_HELP_OVERLAY';
/** The overlay with phone numbers and other ways to get help. */
const content = 'DefaultHelpOverlayContent';

/** Opens and closes the overlay with contacts. Each event of its topic toggles it. */
class HelpContactsController {
  isOpen = false;

  constructor() {
    observed(this);
  }

  connect() {
    return [onEvent(topic, this.toggle), () => document.body.classList.remove('help-overlay-open')];
  }

  /** Only client users see the button, because the contacts are the firm's own staff. */
  get displayIcon(): boolean {
    return pageVariables.jspVars.isExternalUser ?? false;
  }

  toggleHelpOverlay() {
    this.change(!this.isOpen);
    Tracker.events.fire('Header Navigation', {
      category: 'Help',
      tags: ['icon'],
      label: 'Help',
      ...currentAppDimension(),
    });
  }

  /** Also called when the user presses Escape or clicks outside. */
  change(isOpen: boolean) {
    if (isOpen !== this.isOpen) sendEvent('toggleHelpOverlay', topic);
  }

  private toggle() {
    this.isOpen = !this.isOpen;
    document.body.classList.toggle('help-overlay-open', this.isOpen);
  }
}

export const HelpContactsButton = observer(function HelpContactsButton() {
  const text = useText<Key>();
  useManifestUpdates();
  const icon = useController(() => new HelpContactsController());
  const screen = findScreen('components', content);
  if (!icon.displayIcon || !screen) return null;
  const press = (event: React.MouseEvent) => {
    // Otherwise the surrounding panel would open the overlay again.
    event.preventDefault();
    icon.toggleHelpOverlay();
  };
  const launcher = (
    <button type="button" className="icon-button" aria-expanded={icon.isOpen} onClick={press}>
      <Glyph app="support" />
      <span className="sr-only">{text('qel.landing.help.contacts')}</span>
    </button>
  );
  return (
    <PopupPanel
      isOpen={icon.isOpen}
      onChange={icon.change}
      launcher={launcher}
      alignment="end"
      title="qel.landing.help.contacts"
    >
      <Content screen={screen} />
    </PopupPanel>
  );
});

function Content({ screen }: { screen: LazyScreen }) {
  const [opened] = useState(() => new OpenScreen(content, screen));
  return <ScreenView screen={opened} start={(hosted) => hosted.load()} />;
}
