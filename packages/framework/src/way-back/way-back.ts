import { isEqual } from 'es-toolkit';
import { type GlobalState, GlobalStateService, openApp, type StateProposal, workingCompany } from '../global-state/global-state';
import { hashQuery } from '../hash-query/hash-query';
import { inject } from '../injector/injector';
import { tabStorage } from '../local-storage/local-storage';
import { translator } from '../locale/locale';
import type { Place } from '../place/place';
import { isStaff } from '../runtime-config/runtime-config';

const textOf = translator();

/** Where somebody came from, by its name: a ready text, since after a reload nobody has fetched the texts of that application. */
export interface Trail {
  title: string;
  app: string;
  visit: string;
}

/** What is known of one entry of the browser's history. */
interface Visit {
  /** Left out until it is there. */
  app?: string;
  company?: string;
  from?: Trail;
  kept?: Record<string, unknown>;
}

/** The one that is being opened: the address follows when it is there. */
let coming: string | undefined;

const stateNow = () => inject(GlobalStateService).getState();

/** No address follows the firm's staff: for them a visit lasts as long as the state in which it began. */
const visitsOfStaff = new WeakMap<GlobalState, string>();

const visitHere = (): string | undefined => (isStaff() ? visitsOfStaff.get(stateNow()) : history.state?.visit);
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

/** What was chosen where somebody came from, which may have been more than one company. A reload forgets it. */
const chosenIn = new Map<string, StateProposal>();

const keyOf = (visit: string) => `vandrel.visit.${visit}`;
const read = (visit: string | undefined): Visit => (visit && tabStorage.get<Visit>(keyOf(visit))) || {};
const write = (visit: string, change: Visit) => tabStorage.set(keyOf(visit), { ...read(visit), ...change });

const isOf = ({ app, company: caid }: Visit, { id, company }: Place) => app === id && caid === company?.caid;

function visitOf(place: Place): Visit | undefined {
  const next = coming === undefined ? undefined : { app: place.id, ...read(coming) };
  return [next, read(visitHere())].find((one) => one && isOf(one, place));
}

/** While an application or a company changes, the address may still be the former one's, or already the next one's. */
function isHere({ id, company }: Place): boolean {
  const state = stateNow();
  if (state.app?.id !== id || workingCompany(state)?.caid !== company?.caid) return false;
  const { app, clients = [] } = hashQuery.read();
  const caids = state.clients.map(({ caid }) => caid);
  return isStaff() || (app === id && isEqual([clients].flat(), caids));
}

/**
 * What a screen has kept of itself, for whoever comes back to it: by a trail, by the browser's buttons, or after a reload. Whoever
 * opens it anew begins anew, and so does another company.
 */
export const keptScreenState = <T>(name: string, place: Place): T | undefined => visitOf(place)?.kept?.[name] as T | undefined;

/** As JSON, in this browser, until the user signs out or closes the page. */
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
 * Like `openApp`, from here: the application then shows the way back (`QelTrail`). `title`, a key or a ready text, is what it is called:
 *
 *     openAppWithTrail('time.board', { app: 'PERSON' }, { person });
 */
export function openAppWithTrail(title: string, proposal: StateProposal, context?: unknown): Promise<boolean> {
  const state = stateNow();
  const { clients, selectedInternalClient } = state;
  const visit = visitMarkedHere();
  chosenIn.set(visit, { clients, selectedInternalClient });
  const next = crypto.randomUUID();
  const [other] = proposal.selectedInternalClient?.selectedClients ?? proposal.clients ?? [];
  const company = typeof other === 'string' ? other : (other ?? workingCompany(state))?.caid;
  write(next, { company, from: { title: textOf(title), app: state.app?.id ?? '', visit } });
  return visiting(next, () => openApp(proposal, context));
}

/** Makes another entry of the browser's history for the same screen, from which the same way leads back. */
export function pushWithTrail(place: Place, push: () => void): void {
  const from = trailTo(place);
  push();
  if (from) write(visitMarkedHere(), { app: place.id, company: place.company?.caid, from });
}

/** How somebody has come here, if it was by `openAppWithTrail`. */
export const trailTo = (place: Place): Trail | undefined => visitOf(place)?.from;

/** To where somebody came from, as they left it but for what has changed since, by the names under which it was kept. */
export function goBack({ app, visit }: Trail, changes: Readonly<Record<string, object>> = {}): Promise<boolean> {
  const { kept = {} } = read(visit);
  const changed = Object.entries(changes).map(([name, change]) => [name, { ...(kept[name] as object), ...change }]);
  write(visit, { kept: { ...kept, ...Object.fromEntries(changed) } });
  return visiting(visit, () => openApp({ app, ...chosenIn.get(visit) }));
}

async function visiting(visit: string, open: () => Promise<boolean>): Promise<boolean> {
  const former = visitHere();
  coming = visit;
  const hasOpened = await open();
  // What opens without an entry of its own belongs to the former one.
  if (hasOpened && visitHere() !== former) {
    markHere(visit);
    write(visit, { app: stateNow().app?.id });
  }
  if (coming === visit) coming = undefined;
  return hasOpened;
}
