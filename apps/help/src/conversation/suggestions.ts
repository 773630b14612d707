import { error as coreError, fatal } from '@vandrel/core/errors';
import { recordsOf, textsInUserLanguage } from '@vandrel/framework/answers';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { quon } from '@vandrel/quon/quon';
import { delay } from 'es-toolkit';
import type { ChatSettingsReply, Suggestion } from '../records/chat';
import { currentUserGuid, metadataNow } from './asker';
import { dispatchChatElementEvent } from './element-events';
import { chatService } from './remote';

const minSearchLength = 3;
const maxSuggestions = 5;

interface ChatSettings extends Pick<ChatSettingsReply, 'consumerName' | 'autosuggestEndpoint'> {
  /** The delay between the last keystroke and the request, in milliseconds. */
  autosuggestTimeout: number;
  /** In minutes. */
  idleTimeout: number;
}

async function loadChatSettings(): Promise<ChatSettings> {
  const stopTimer = quon.tracker.start('Load settings');
  const reportEnd = (tag: 'success' | 'fail') =>
    stopTimer({ category: 'Load settings', tags: [tag] });
  try {
    const {
      consumerName,
      autosuggestEndpoint,
      autosuggestTimeout = '',
      idleTimeout = '',
    } = await chatService.settings();
    reportEnd('success');
    return {
      consumerName,
      autosuggestEndpoint,
      autosuggestTimeout: Number.parseInt(autosuggestTimeout, 10),
      idleTimeout: Number.parseInt(idleTimeout, 10),
    };
  } catch (cause) {
    reportEnd('fail');
    throw coreError(
      'The settings of the chat could not be read.',
      fatal({ cause, endpoint: '/api/Settings' }),
    );
  }
}

let settings: Promise<ChatSettings> | undefined;
function cachedChatSettings() {
  settings ??= loadChatSettings().catch((error) => {
    // After a failure, the next keystroke loads the settings again.
    settings = undefined;
    throw error;
  });
  return settings;
}

/**
 * Returns questions that the user may want to ask. Returns an empty list after a failure, because
 * the chat works without suggestions.
 */
export async function suggest(typed: string, signal: AbortSignal): Promise<readonly string[]> {
  const searchInput = typed.trim();
  if (searchInput.length < minSearchLength || !currentUserGuid()) return [];
  try {
    const { autosuggestEndpoint, autosuggestTimeout } = await cachedChatSettings();
    if (!autosuggestEndpoint) return [];
    await delay(autosuggestTimeout || 0, { signal });
    return await getSuggestions(autosuggestEndpoint, searchInput);
  } catch (error) {
    if (!signal.aborted) quon.tracker.error(error);
    return [];
  }
}

async function getSuggestions(endpoint: string, searchInput: string): Promise<readonly string[]> {
  const token = await quon.auth.getUserAccessToken();
  if (!token) return [];
  const { clientId = '' } = metadataNow();
  const headers = {
    ...textsInUserLanguage.headers?.(),
    'content-type': 'application/json',
    accept: 'application/json',
    authorization: `Bearer ${token}`,
    'client-id': clientId,
    'user-type': inject(GlobalStateService).getState().mode,
  };
  const url = new URL(endpoint, location.href).href;
  const tracker = quon.tracker.child({ context: { component: 'AutoSuggestProvider' } });
  const stopTimer = tracker.start('getSuggestions');
  const reportEnd = (tag: 'success' | 'fail') =>
    stopTimer({ category: 'getSuggestions', tags: [tag] });
  dispatchChatElementEvent('trackAutoSuggestLoading');
  try {
    const request = quon.data.createRequest(
      { url, headers },
      { searchInput, maxResults: maxSuggestions },
    );
    const answer = await quon.data.rest(request);
    reportEnd('success');
    const suggestions = recordsOf<Suggestion>(answer).flatMap(({ term }) => term ?? []);
    if (suggestions.length > 0)
      dispatchChatElementEvent('trackAutosuggestDisplayed', { suggestions });
    return suggestions;
  } catch (error) {
    reportEnd('fail');
    dispatchChatElementEvent('trackAutoSuggestError');
    throw error;
  }
}
