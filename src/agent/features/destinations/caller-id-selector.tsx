/*
 * Lets the agent pick the caller ID for calls. One selector serves two separate choices in the
 * store: the default ID and the one for a transfer or conference, and the mode of the first call
 * decides which of them is shown and set. The outer component reads the store and dispatches the
 * choice; the inner one translates the options and draws the dropdown with its warning.
 */
import { css } from '@emotion/css';
import { StrellIcon } from '#kit/react/icon';
import { CallMode, equalsIgnoreCase, NARROW_WINDOW_WIDTH } from '../../model';
import {
  type CallerIdOption,
  callerIdActions,
  type RootState,
  selectCallerIdState,
  selectDefaultCallerId,
  selectFirstCallMode,
  selectIsHostFeatureOn,
  selectTransferConferenceCallerId,
  useAppSelector,
  useAppStore,
} from '../../state';
import { AriaRole, ComboboxDropdown, SectionPanel, useLocalizedStrings } from '../../ui';
import { callerIdStrings } from './caller-id-selector.strings';
import { rememberedAs } from './caller-ids';
import type { PickerContext } from './picker-context';

/**
 * While the first call is in one of these modes, the selector works on the transfer and conference
 * ID; in other modes, or without a match, on the default ID.
 */
const transferConferenceModes = [
  CallMode.TransferSelecting,
  CallMode.Ending,
  CallMode.StartingConference,
  CallMode.ConferenceDialling,
];

const selectIsTransferOrConference = (state: RootState) =>
  transferConferenceModes.some((mode) => mode === selectFirstCallMode(state));

/** The one that the selector shows. */
export const selectCallerIdInForce = (state: RootState) =>
  selectIsTransferOrConference(state) ? selectTransferConferenceCallerId(state) : selectDefaultCallerId(state);

/**
 * Normally the label stands above the dropdown in a single column. In a narrow window they share a
 * row, and the block padding shrinks from 20px and 24px to 8px while the sides keep their 24px.
 */
const panel = css({
  display: 'grid',
  gridTemplateColumns: 'minmax(0, 1fr)',
  gap: '6px 16px',
  padding: '20px 24px 24px',
  // Below the list, it leaves that as much height as it can.
  [`@media (max-width: ${NARROW_WINDOW_WIDTH}px)`]: {
    gridTemplateColumns: 'auto minmax(0, 1fr)',
    alignItems: 'center',
    paddingBlock: 8,
  },
});
/**
 * Spans all columns, so in the two-column narrow layout the warning gets a row of its own below
 * the label and the dropdown.
 */
const warning = css({ gridColumn: '1 / -1', marginTop: 6 });

function WarningNotice({ id, text, iconAreaLabel }: { id: string; text: string; iconAreaLabel: string }) {
  return (
    <p id={id} className={`strell-banner strell-banner_warning ${warning}`}>
      <StrellIcon type="ic-warning-16" ariaLabel={iconAreaLabel} />
      <span className="strell-banner__text">{text}</span>
    </p>
  );
}

interface CallerIdDropdownProps {
  callerIds: [own: CallerIdOption[], others: CallerIdOption[]];
  currentId?: string;
  setCallerId: (option: { id: string }) => void;
}

function CallerIdDropdown({ callerIds: [own, others], currentId, setCallerId }: CallerIdDropdownProps) {
  const { strings } = useLocalizedStrings(callerIdStrings);

  // Only the name shown is replaced; the id is kept, so selection still works. In German, an
  // option named "my default id" becomes "Meine Standard-ID". A dummy option is renamed whatever
  // its name and also says that no number is set up. An option that matches neither text is
  // returned as it is.
  function translated(option: CallerIdOption): CallerIdOption {
    if (option.isDummy) return { ...option, value: strings.defaultId, secondaryInfo: strings.noNumberSetUp };
    const key = (['callersId', 'defaultId'] as const).find((key) =>
      equalsIgnoreCase(option.value, callerIdStrings.en[key]),
    );
    return key ? { ...option, value: strings[key] } : option;
  }

  // Only the own options are translated; the others keep their names. The width test uses the same
  // inclusive limit as the panel's media query, but it is read at render, so resizing alone does
  // not update it. The warning appears just when the selected option is a dummy.
  return (
    <SectionPanel id="caller-id-dropdown-container" className={panel} role={AriaRole.Complementary}>
      <label
        id="caller-id-dropdown-label"
        className="strell-label"
        htmlFor="caller-id-dropdown"
        data-qa-display-value="Caller ID"
      >
        {strings.callerId}
      </label>
      <ComboboxDropdown
        id="caller-id-dropdown"
        ariaLabelledby="caller-id-dropdown-label"
        listAriaLabel={strings.callerId}
        data={[own.map(translated), others]}
        selectedId={currentId}
        positionOverride="absolute"
        isBottom={window.innerWidth <= NARROW_WINDOW_WIDTH}
        select={setCallerId}
      />
      {own.some(({ id, isDummy }) => isDummy && id === currentId) && (
        <WarningNotice
          id="caller-id-dropdown-no-id"
          text={strings.noCallerIdWarning}
          iconAreaLabel={strings.warningLabel}
        />
      )}
    </SectionPanel>
  );
}

export function CallerIdSelector({ context }: { context: PickerContext }) {
  const { isReady, options, callerIds } = useAppSelector(selectCallerIdState);
  const current = useAppSelector(selectCallerIdInForce);
  const { getState, dispatch } = useAppStore();

  function setCallerId({ id }: { id: string }) {
    // Read from the store at the moment of choosing, not from the last render, so the choice goes
    // to the ID that fits the call's mode now.
    const isTransferOrConference = selectIsTransferOrConference(getState());
    // Names the slot under which the choice is remembered. Outside a transfer or conference, and
    // in a context other than 'outbound', it is false and nothing is remembered, though the ID is
    // still set below.
    const use = isTransferOrConference ? 'transferConference' : context === 'outbound' && 'outbound';
    const chosen = callerIds.value.find((callerId) => callerId.id === id);
    // Remembering needs a slot, an id found among the known caller IDs, and the host feature. If
    // one is lacking, this step alone is skipped.
    if (use && chosen && selectIsHostFeatureOn(getState(), 'rememberSelectedCallerId'))
      dispatch(callerIdActions.setPreselectedCallerId({ [use]: rememberedAs(chosen) }));
    const { setTransferConferenceCallerId, setDefaultCallerId } = callerIdActions;
    dispatch(isTransferOrConference ? setTransferConferenceCallerId({ id }) : setDefaultCallerId({ id }));
  }

  // Must stay below the hooks, which React needs to run in the same order on every render.
  if (!isReady) return null;
  const [own, others = []] = options;
  // toReversed returns a new array, so [a, b] is shown as [b, a] while the store's own list keeps
  // its order; reverse would change the state in place.
  return <CallerIdDropdown callerIds={[own.toReversed(), others]} currentId={current?.id} setCallerId={setCallerId} />;
}
