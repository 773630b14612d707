import { useController } from '@vandrel/framework/controller';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { ListPanelManager } from '@vandrel/framework/panels';
import { Tracker } from '@vandrel/framework/tracking';
import { observer } from 'mobx-react-lite';
import { Glyph } from '../frame/glyph';

class SlideoutPanelIconController {
  private readonly panels = inject(ListPanelManager);
  isActive = false;

  constructor(private readonly panelId: string) {
    observed(this);
  }

  connect() {
    return this.panels.on(
      this.panels.LIST_PANEL_STATE_HAS_CHANGED,
      ({ panelId, listPanelState }) => {
        if (panelId === this.panelId) this.showState(listPanelState);
      },
    );
  }

  async toggleSlideoutAndPanel(): Promise<void> {
    // Changes immediately, because the panel's code may still be loading.
    this.isActive = !this.isActive;
    try {
      const { isOpen } = await this.panels.toggleListPanel(this.panelId);
      const label = `People List: ${isOpen ? 'Open' : 'Close'}`;
      Tracker.events.fire('Header Navigation', {
        category: 'People',
        label,
        dimension31: 'People',
        dimension32: 'Header',
      });
      Tracker.static.setDimension('Flash/HTML5', 'HTML5');
    } catch {
      // Shows the real state afterwards. The panel reports its own errors, and it stays open if it
      // has unsaved changes.
      this.showState(
        this.panels.panel?.id === this.panelId ? this.panels.OPEN : this.panels.CLOSED,
      );
    }
  }

  private showState(listPanelState: string) {
    this.isActive = listPanelState === this.panels.OPEN;
  }
}

export const SlideoutPanelIcon = observer(function SlideoutPanelIcon(props: {
  panelId: string;
  icon?: string;
  name: string;
}) {
  const { panelId, icon, name } = props;
  const slideout = useController(() => new SlideoutPanelIconController(panelId));
  return (
    <button
      type="button"
      className="icon-button"
      aria-pressed={slideout.isActive}
      onClick={() => void slideout.toggleSlideoutAndPanel()}
    >
      <Glyph app={icon} />
      <span className="sr-only">{name}</span>
    </button>
  );
});
