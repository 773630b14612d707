import type { HelpPane } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';

export const assistantPaneId = 'vandrel.app.quonassistant';
/** The id of the assistant's header. Its close button ends the conversation. */
export const assistantHeaderId = 'vandrel.app.quon.assistant.header.controller';

/** The name of the top pane in analytics. It is set while help is open. */
export const trackedPaneName = {
  get: (): string | undefined => Tracker.static.getContext('bulldozer'),
  set: (name: string) => Tracker.static.setContext('bulldozer', name),
  clear: () => Tracker.static.unsetContext('bulldozer', true),
};

interface TopPane {
  entry: HelpPane;
}
const nameOf = (top: TopPane | undefined) =>
  top ? (top.entry.id ?? top.entry.module.name) : trackedPaneName.get();

/** Returns the application's name for analytics, without a note in parentheses. */
const friendlyName = (key: unknown) =>
  typeof key === 'string' ? quon.api.makeFriendly(key).replace(/\s*\([^)]*\)/, '') : '';

function fire(action: string, record: Record<string, unknown>) {
  const { getContext, getDimension, getMetric } = Tracker.static;
  const company = getDimension('Company');
  const companyCount = getDimension('Company Count');
  Tracker.events.fire(action, {
    category: 'Help',
    dimension31: `Help, ${friendlyName(getContext('app'))}`,
    dimension32: 'Help: Help Bulldozer',
    dimension92: 'Help Bulldozer',
    dimension107: 'Help Bulldozer',
    dimension117: company,
    dimension140: company,
    dimension178: company,
    dimension153: companyCount,
    dimension179: companyCount,
    dimension141: getDimension('Insurance Type'),
    dimension177: getMetric('page', 'Client Count'),
    ...record,
  });
}

export function trackTop(top: TopPane | undefined, { isBack = false } = {}): void {
  const name = nameOf(top);
  if (!name || name === trackedPaneName.get()) return;
  trackedPaneName.set(name);
  if (isBack)
    fire(`Return To ${friendlyName(name)}`, {
      dimension05: 'HLP:0024:20190814',
      dimension34: 'Back Arrow',
    });
}

const language = () => Tracker.static.getDimension('Language');

export function trackHelpOpened(
  top: TopPane | undefined,
  { dimension173 = '', dimension185 = 'Other' }: Record<string, string> = {},
): void {
  const label = 'Open Help Bulldozer';
  fire(label, {
    label,
    dimension05: 'HLP:0003:20190814',
    dimension34: 'FAB',
    dimension173,
    dimension185,
  });
  if (nameOf(top) !== assistantPaneId) return;
  fire('Start Chat Session', {
    label: 'Chat With Quon Assistant',
    dimension05: 'HLP:0022:20190814',
    dimension34: 'FAB',
    dimension69: language(),
    dimension92: 'Help: Help Bulldozer',
  });
}

/** Reports that help was closed. `sender` sent the event. */
export function trackHelpClosed(sender: string | undefined, buttonText: string | undefined): void {
  trackedPaneName.clear();
  fire('Close Help Bulldozer', {
    dimension05: 'HLP:0025:20190814',
    dimension34: buttonText ?? 'FAB',
  });
  if (sender !== assistantHeaderId) return;
  fire('End Chat Session', {
    label: 'End Quon Assistant Chat',
    dimension05: 'HLP:0023:20190814',
    dimension34: buttonText,
    dimension69: language(),
    dimension92: 'Help: Help Bulldozer',
  });
}
