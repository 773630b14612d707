import { isEqual } from 'es-toolkit';
import {
  type GlobalState,
  GlobalStateService,
  openApp,
  type StateProposal,
  workingCompany,
} from '../global-state/global-state';
import { hashQuery } from '../hash-query/hash-query';
import { inject } from '../injector/injector';
import { tabStorage } from '../local-storage/local-storage';
import { translator } from '../locale/locale';
import type { Place } from '../place/place';
import { isStaff } from '../runtime-config/runtime-config';

const textOf = translator();

/**
 * The screen to which the link back leads. `title` is already translated, because the texts of that
 * application aren't loaded after a reload.
 */
export interface Trail {
  title: string;
  app: string;
  visit: string;
}

/** The saved data of an entry in the browser's history. */
interface Visit {
  /** Undefined until the application is open. */
  app?: string;
  company?: string;
  from?: Trail;
  kept?: Record<string, unknown>;
}

/** The id of the visit that is being opened. The URL only changes when the application is open. */
let openingVisit: string | undefined;

const stateNow = () => inject(GlobalStateService).getState();

/**
 * For staff, the state isn't in the URL. Their visits are therefore stored by the global state in
 * which they have started.
 */
const visitsOfStaff = new WeakMap<GlobalState, string>();

const visitHere = (): string | undefined =>
  isStaff() ? visitsOfStaff.get(stateNow()) : history.state?.visit;
function markHere(visit: string) {
  if (isStaff()) visitsOfStaff.set(stateNow(), visit);
  else history.replaceState({ ...history.state, visit }, '');
}

function visitMarkedHere(): string {
  const known = visitHere();
  const visit = known ?? crypto.randomUUID();
  if (!known) markHere(visit);
  return visit;
}

/**
 * The companies that were selected in the earlier screen, which can be more than one. This is lost
 * after a reload.
 */
const companiesByVisit = new Map<string, StateProposal>();

const keyOf = (visit: string) => `vandrel.visit.${visit}`;
const read = (visit: string | undefined): Visit =>
  (visit && tabStorage.get<Visit>(keyOf(visit))) || {};
const write = (visit: string, change: Visit) =>
  tabStorage.set(keyOf(visit), { ...read(visit), ...change });

const isOf = ({ app, company: caid }: Visit, { id, company }: Place) =>
  app === id && caid === company?.caid;

function visitOf(place: Place): Visit | undefined {
  const next = openingVisit === undefined ? undefined : { app: place.id, ...read(openingVisit) };
  return [next, read(visitHere())].find((one) => one && isOf(one, place));
}

/**
 * Returns whether the page and its URL both show this place. While an application or a company
 * changes, the URL can still be the old one or already the new one.
 */
function isHere({ id, company }: Place): boolean {
  const state = stateNow();
  if (state.app?.id !== id || workingCompany(state)?.caid !== company?.caid) return false;
  const { app, clients = [] } = hashQuery.read();
  const caids = state.clients.map(({ caid }) => caid);
  return isStaff() || (app === id && isEqual([clients].flat(), caids));
}

/**
 * Returns the saved state of a screen. It is available after a return by `QelBackLink` or by the
 * browser's buttons, and after a reload. If the user opens the screen in another way or for another
 * company, there is none.
 */
export const keptScreenState = <T>(name: string, place: Place): T | undefined =>
  visitOf(place)?.kept?.[name] as T | undefined;

/**
 * Saves a part of a screen's state as JSON. It stays in this browser tab until the user signs out
 * or closes the tab.
 */
export function keepScreenState(name: string, place: Place, value: unknown): void {
  if (isHere(place)) {
    const visit = visitMarkedHere();
    const known = read(visit);
    write(visit, {
      app: place.id,
      company: place.company?.caid,
      kept: { ...(isOf(known, place) && known.kept), [name]: value },
    });
  } else if (inject(GlobalStateService).getComingState().app?.id === place.id) {
    const remove = inject(GlobalStateService).subscribe(() => {
      remove();
      setTimeout(() => isHere(place) && keepScreenState(name, place, value));
    });
  }
}

/**
 * Opens an application like `openApp`. The application then shows a link back to this screen
 * (`QelBackLink`). `title` is the text of that link, as a text key or as the text itself:
 *
 *     openAppWithTrail('time.board', { app: 'PERSON' }, { person });
 */
export function openAppWithTrail(
  title: string,
  proposal: StateProposal,
  context?: unknown,
): Promise<boolean> {
  const state = stateNow();
  const { clients, selectedInternalClient } = state;
  const visit = visitMarkedHere();
  companiesByVisit.set(visit, { clients, selectedInternalClient });
  const next = crypto.randomUUID();
  const [proposed] = proposal.selectedInternalClient?.selectedClients ?? proposal.clients ?? [];
  const company =
    typeof proposed === 'string' ? proposed : (proposed ?? workingCompany(state))?.caid;
  write(next, { company, from: { title: textOf(title), app: state.app?.id ?? '', visit } });
  return openVisit(next, () => openApp(proposal, context));
}

/** Adds an entry to the browser's history for the same screen, and keeps its link back. */
export function pushWithTrail(place: Place, push: () => void): void {
  const from = trailTo(place);
  push();
  if (from) write(visitMarkedHere(), { app: place.id, company: place.company?.caid, from });
}

/**
 * Returns the screen to which the link back leads, if the current one was opened with
 * `openAppWithTrail`.
 */
export const trailTo = (place: Place): Trail | undefined => visitOf(place)?.from;

/**
 * Returns to the earlier screen, with its saved state. `changes` updates parts of that state, by
 * the names under which they were saved.
 */
export function goBack(
  { app, visit }: Trail,
  changes: Readonly<Record<string, object>> = {},
): Promise<boolean> {
  const { kept = {} } = read(visit);
  const changed = Object.entries(changes).map(([name, change]) => [
    name,
    { ...(kept[name] as object), ...change },
  ]);
  write(visit, { kept: { ...kept, ...Object.fromEntries(changed) } });
  return openVisit(visit, () => openApp({ app, ...companiesByVisit.get(visit) }));
}

async function openVisit(visit: string, open: () => Promise<boolean>): Promise<boolean> {
  const former = visitHere();
  openingVisit = visit;
  const hasOpened = await open();
  // If the application has opened without a new entry in the browser's history, it belongs to the
  // earlier visit.
  if (hasOpened && visitHere() !== former) {
    markHere(visit);
    write(visit, { app: stateNow().app?.id });
  }
  if (openingVisit === visit) openingVisit = undefined;
  return hasOpened;
}
