using System.Globalization;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Game.ActionsEditor.Panels;
using static Stonewake.Game.Presentation.Constants.JSON;

namespace Stonewake.Game.ActionsEditor.Timeline;

/// <summary>
/// An event as a box on its row: it stands where it begins and is as wide as it
/// lasts. A click chooses it, and it can be dragged, also to another row of its kind.
/// </summary>
public sealed class AETimeLineTrackEvent : Component, IBeginDrag, IDrag, IEndDrag
{
    private const float Height = 22, Narrowest = 12, Room = 74, Pulse = 1;

    [Part("Body")] private ImageView body = null!;
    [Part("Text")] private TextView m_ButtonText = null!;
    [Part("SecondaryBar")] private RectNode? m_kEventButtonSecondaryBarRectTrans = null;
    [Part("RepeatL")] private AERepeaterMark? m_kRepeatLButton = null;
    [Part("RepeatR")] private AERepeaterMark? m_kRepeatRButton = null;

    private float shownWidth, grip;
    private bool isDragged;

    public ActionEvent Event { get; private set; } = null!;
    public AETimeLineTrack m_kTimeLineTrack { get; private set; } = null!;

    /// <summary>The parameters as the panel shows them. They belong to the event as soon as one of them is really changed.</summary>
    public JsonObject m_kEventJSONData { get; private set; } = [];

    public bool IsTimeOverEvent => Event.m_fStartingTime <= Manager.ActionShare && Manager.ActionShare < Event.m_fStartingTime + Event.m_fDurationTime;

    private static AEEditorManager Manager => AEEditorManager.SharedInstance;
    private bool IsSelected => Manager.m_CurrentlyEditingTimeLineEvent == this;

    public void SetEventInfo(ActionEvent kEvent, AETimeLineTrack track)
    {
        (Event, m_kTimeLineTrack) = (kEvent, track);
        m_kEventJSONData = (JsonObject)kEvent.Parameters.DeepClone();
        UpdateVisuals();
    }

    /// <summary>Opens its panel, and the model goes to its begin.</summary>
    public void Select()
    {
        var panel = ObjectSearch.FindAny<AEEditActionUI>()!;
        AE3DAxis.Instance.Hide();
        Manager.m_CurrentlyEditingTimeLineEvent = this;
        panel.ForceCurrentTimePosition(Event.m_fStartingTime);
        panel.ChangeAEEffectUI(Event);
    }

    /// <summary>The event takes over what the panel shows.</summary>
    public void Commit()
    {
        Event.m_strAEEffectJSONData = m_kEventJSONData.ToJsonString();
        Changed();
    }

    public void UpdateEventDuration(float fValue)
    {
        Event.m_fDurationTime = fValue;
        Changed();
    }

    public void UpdateVisuals()
    {
        shownWidth = m_kTimeLineTrack.Line.Rect.Width;
        var own = RectNode;
        own.AnchorMin = own.AnchorMax = own.Pivot = new Vector2(0, 0.5f);
        var width = Math.Max(Event.m_fDurationTime * shownWidth, Narrowest);
        own.SizeDelta = new Vector2(width, Height);
        own.AnchoredPosition = new Vector2(Event.m_fStartingTime * shownWidth, 0);
        // The caption of a short one stands beside it.
        var isShort = width < Room;
        m_ButtonText.RectNode.SetSize(new Vector2(isShort ? 200 : width - 12, Height));
        m_ButtonText.RectNode.AnchoredPosition = new Vector2(isShort ? width + 6 : 8, 0);
        m_ButtonText.Colour = Theme.Current.ColourOf(isShort ? "cream" : "night.deep");
        UIUtils.setText(m_ButtonText, Caption);
        if (m_kEventButtonSecondaryBarRectTrans != null)
            m_kEventButtonSecondaryBarRectTrans.SetSize(new Vector2(
                Event.m_strAEEffectName == nameof(AEEffectAnimation) ? Math.Clamp((float)Event.Parameters.Number(Keys.BLEND_TIME), 0, 1) * (width - 4) : 0,
                Height - 4));
        foreach (var (mark, key) in new[] { (m_kRepeatLButton, Keys.REPEAT_L_POS), (m_kRepeatRButton, Keys.REPEAT_R_POS) })
            if (mark != null) mark.RectNode.AnchoredPosition = new Vector2(((float)m_kEventJSONData.Number(key) - Event.m_fStartingTime) * shownWidth, 0);
    }

    public void OnBeginDrag(PointerEvent pointer)
    {
        isDragged = !Manager.IsReadOnly && Event.m_bStretchEnabled;
        grip = ShareAt(m_kTimeLineTrack, pointer.PressPosition) - Event.m_fStartingTime;
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!isDragged) return;
        var row = RowUnder(pointer);
        var wanted = Math.Clamp(ShareAt(row, pointer.Position) - grip, 0, Math.Max(0, 1 - Event.m_fDurationTime));
        if (row.FindRoom(this, wanted, Snap) is not { } start || start == Event.m_fStartingTime && row == m_kTimeLineTrack) return;
        foreach (var key in (ReadOnlySpan<string>)[Keys.REPEAT_L_POS, Keys.REPEAT_R_POS])
            if (Event.m_strAEEffectName == AEEffectRepeater.Name && m_kEventJSONData.ContainsKey(key))
                SetMark(key, (float)m_kEventJSONData.Number(key) + start - Event.m_fStartingTime);
        Event.m_fStartingTime = start;
        if (row != m_kTimeLineTrack)
        {
            row.Take(this, m_kTimeLineTrack);
            m_kTimeLineTrack = row;
            Event.m_iAEEffectTrackIndex = row.m_iAEEffectTrackIndex;
        }
        Changed();
    }

    public void OnEndDrag(PointerEvent pointer)
    {
        if (isDragged) Select();
        isDragged = false;
    }

    /// <summary>An end of the part that is played again goes along with the pointer.</summary>
    internal void DragMark(string key, Vector2 position)
    {
        if (Manager.IsReadOnly) return;
        var isLeft = key == Keys.REPEAT_L_POS;
        var other = (float)m_kEventJSONData.Number(isLeft ? Keys.REPEAT_R_POS : Keys.REPEAT_L_POS);
        var at = Snap(ShareAt(m_kTimeLineTrack, position));
        SetMark(key,
            isLeft ? Math.Min(Math.Max(at, Event.m_fStartingTime), other) : Math.Max(Math.Min(at, Event.m_fStartingTime + Event.m_fDurationTime), other));
        Changed();
    }

    protected override void OnCreated() => Get<PushButton>()!.Clicked += Select;

    protected override void OnFrame()
    {
        if (m_kTimeLineTrack.Line.Rect.Width != shownWidth) UpdateVisuals();
        if (IsSelected && !Manager.IsReadOnly && AEUIController.WasPressed(Key.M))
        {
            Event.m_bMuted = !Event.m_bMuted;
            Changed();
        }
        var theme = Theme.Current;
        var isLit = World.Current.Clock.RealTime % Pulse < Pulse / 2;
        body.Colour = theme.ColourOf(!Event.m_bStretchEnabled ? "steel.light"
            : Event.m_bMuted ? "plum.light"
            : !IsSelected ? "leaf.light"
            : isLit ? "gold.light"
            : "gold");
        Get<ImageView>()!.Colour = theme.ColourOf(IsTimeOverEvent ? "ember" : "night.deep");
    }

    private string Caption
    {
        get
        {
            var given = Event.Parameters;
            var name = given.Text(Event.m_strAEEffectName switch
            {
                nameof(AEEffectAnimation) => Keys.ANIM_SELECTED,
                nameof(AEEffectSound) => Keys.SOUND_SELECTED,
                nameof(AEEffectScene) => Keys.SCENE_EFFECT_SELECTED,
                nameof(AEEffectParticle2D) => Keys.PARTICLE_SELECTED,
                nameof(AEEffectProjectile) => Keys.PROJECTILE_SELECTED,
                nameof(AEEffectTrail) => Keys.TRAIL_SELECTED,
                nameof(AEEffectCamera) => Keys.CAMERA_SELECTED,
                nameof(AEEffectTransform) => Keys.POSITION_TO,
                _ => ""
            });
            return name switch
            {
                Values.TARGET => "target",
                Values.TARGET_AVERAGE => "middle",
                Values.INIT_POS => "home",
                _ => name[(name.LastIndexOfAny(['/', ':']) + 1)..]
            };
        }
    }

    private void Changed()
    {
        Manager.MakeOwn(Manager.m_CurrentlyEditingAction!);
        Manager.SaveActionsData(false);
        UpdateVisuals();
    }

    private void SetMark(string key, float at)
    {
        m_kEventJSONData[key] = at.ToString(CultureInfo.InvariantCulture);
        Event.m_strAEEffectJSONData = m_kEventJSONData.ToJsonString();
    }

    /// <summary>Another row of the same kind, if the pointer is there.</summary>
    private AETimeLineTrack RowUnder(PointerEvent pointer)
    {
        foreach (var hit in PointerRouter.Current.HitAll(pointer.Position))
            if (hit.GetAbove<AETimeLineTrack>().Exists(out var row) && row.m_strAEEffectName == Event.m_strAEEffectName) return row;
        return m_kTimeLineTrack;
    }

    private static float ShareAt(AETimeLineTrack row, Vector2 position)
    {
        var line = row.Line.WorldRect;
        return (position.X - line.X) / line.Width;
    }

    private static float Snap(float time) => InputState.Current.IsKeyHeld(Key.Shift) ? MathF.Round(time, 2) : time;
}

/// <summary>One end of the part that a repeater plays again.</summary>
public sealed class AERepeaterMark : Component, IPointerDown, IBeginDrag, IDrag
{
    /// <summary>Otherwise its box would take the press, and the drag.</summary>
    public void OnPointerDown(PointerEvent pointer) { }

    public void OnBeginDrag(PointerEvent pointer) { }

    public void OnDrag(PointerEvent pointer) =>
        Owner.GetAbove<AETimeLineTrackEvent>()!.DragMark(Owner.Name == "RepeatL" ? Keys.REPEAT_L_POS : Keys.REPEAT_R_POS, pointer.Position);
}
