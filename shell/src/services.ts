import { AuthService } from '@vandrel/framework/auth';
import { IVandrelDialogService } from '@vandrel/framework/dialogs';
import { DrawerManager, DrawerOpener } from '@vandrel/framework/drawers';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { EventingService } from '@vandrel/framework/eventing';
import { FormManager } from '@vandrel/framework/forms';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject, provide, register } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { LocaleService, TranslationService } from '@vandrel/framework/locale';
import { MultiViewManager } from '@vandrel/framework/multi-view';
import {
  PartyNotificationFactory,
  TasksNotificationFactory,
  WorkertasksNotificationFactory,
} from '@vandrel/framework/notices';
import { INotificationService } from '@vandrel/framework/notifications';
import { ListPanelManager, SideNav } from '@vandrel/framework/panels';
import { PluginManager } from '@vandrel/framework/plugins';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { ProgressService } from '@vandrel/framework/progress';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { SubappManager } from '@vandrel/framework/subapps';
import { SupportEmployeeSelectionService } from '@vandrel/framework/support-employee';
import { BetaEligibilitySwitchService, FeatureSwitchService } from '@vandrel/framework/switches';
import { ToastFactory } from '@vandrel/framework/toasts';
import { UserInfoService } from '@vandrel/framework/user';
import { quon } from '@vandrel/quon/quon';
import { InternalClientService } from './client-access/internal-client';
import { BetaEligHelperService } from './data/beta-eligibility';
import { UserPrimaryWorkerService } from './data/user-primary-worker';

/**
 * Registers the services that applications can get by name, as in `inject('DrawerManager')`. Each
 * is created when it is first used. Code that can import the class passes the class instead, and
 * needs no entry here.
 */
export function registerServices(): void {
  register(
    AuthService,
    BetaEligHelperService,
    BetaEligibilitySwitchService,
    ClientEntitlementsService,
    DrawerManager,
    DrawerOpener,
    ErrorHandler,
    EventingService,
    FeatureSwitchService,
    FormManager,
    GlobalStateService,
    INotificationService,
    InternalClientService,
    IVandrelDialogService,
    ListPanelManager,
    LocaleService,
    LocalStorage,
    ServerMessageService,
    MultiViewManager,
    PartyNotificationFactory,
    PluginManager,
    ProgressService,
    RuntimeConfigService,
    SideNav,
    SubappManager,
    SupportEmployeeSelectionService,
    TasksNotificationFactory,
    ToastFactory,
    TranslationService,
    UserInfoService,
    UserPreferencesService,
    UserPrimaryWorkerService,
    WorkertasksNotificationFactory,
  );
  provide('VandrelQuon', quon);
  // Other names for the same services.
  provide('DirtyFormRegistry', inject(FormManager));
  provide('WorkerTasksNotificationFactory', inject(WorkertasksNotificationFactory));
}
