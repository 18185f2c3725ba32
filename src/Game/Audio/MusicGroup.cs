using Stonewake.Engine.Audio;

namespace Stonewake.Game.Audio;

/// <summary>
/// A song. The sources below its object are its layers: mixes of one piece that run in step, of which one is heard.
/// It moves to another layer, or to the next song, at bars that its transitions name.
/// </summary>
public sealed class MusicGroup : Component
{
    private const float FadePerFrame = 0.05f;

    /// <summary>Seconds within the song.</summary>
    private sealed record TransitionToExecute(double startTime, double endTime, int nextPartIdx);

    private TransitionToExecute? _vTransitionToExecute, _hTransitionToExecute;
    private Transition.eTransitionType _transitionType;
    private double? _auxPrevProcessedTime;
    private int _currentPartIdx = -1;
    private bool _fading;

    [TemplateField] public int beatsPerBar { get; set; } = 4;
    [TemplateField] public int barsPerSong { get; set; }
    [TemplateField] public bool horizontalTransitionAtStart { get; set; }
    [TemplateField] public bool verticalTransitionAtAnyTime { get; set; }

    public string ID => Owner.Name;
    public List<MusicPart> verticalParts { get; private set; } = [];
    public Dictionary<int, Transition> transitions { get; } = [];
    public MusicGroup? horizontalSequencePart { get; set; }
    public Action<MusicGroup>? onTransitionToNextGroup { get; set; }

    public bool isPlaying => verticalParts.Exists(static part => part.audioSource.IsPlaying);
    public int getCurrentVerticalPart => _currentPartIdx;
    public double getCurrentPlayingTime => verticalParts.Find(static part => part.audioSource.Volume > 0)?.audioSource.Time ?? 0;

    public double Length => verticalParts is [{ audioSource.Clip: { } clip }, ..] ? clip.Seconds : 0;
    public double Bar => Length / barsPerSong;
    /// <summary>It is rendered already, or is being rendered.</summary>
    public bool IsPrepared => verticalParts.TrueForAll(static part => part.audioSource.Clip.Exists(out var clip) && clip.IsPrepared);
    private MusicPart? Current => verticalParts.ElementAtOrDefault(_currentPartIdx);

    internal void Gather() => verticalParts = [.. Owner.GetAllBelow<SoundSource>().Select(static source => new MusicPart(source))];

    public int IndexOf(string? part) => verticalParts.FindLastIndex(other => other.name == part);

    public void Start(int part)
    {
        _currentPartIdx = part < verticalParts.Count ? part : -1;
        _fading = false;
        if (Current is { } layer)
        {
            layer.audioSource.Volume = 1;
            layer.audioSource.PlayFrom(0);
        }
        if (horizontalTransitionAtStart) StartHorizontalTransition(part);
    }

    public void Stop(float fade)
    {
        DropHorizontal();
        _vTransitionToExecute = null;
        _fading = fade != 0;
        foreach (var part in verticalParts)
        {
            if (_fading) part.FadeOut(fade);
            else part.Silence();
        }
    }

    public void FadeTo(float toVolume, float ttl)
    {
        Current?.FadeTo(ttl, toVolume);
        _fading = true;
    }

    /// <summary>When a transition begins to be heard.</summary>
    public double getStartingTime(Transition t) => t.transitionType == Transition.eTransitionType.HORIZONTAL
        ? getEndingTime(t)
        : getEndingTime(t) - t.fadeType switch
        {
            Transition.eFadeType.NONE => 0,
            Transition.eFadeType.ONE_BAR => Bar,
            var beats => (int)beats * Bar / beatsPerBar,
        };

    public double getEndingTime(Transition t) => t.barToExecute == 0 ? Length : t.barToExecute * Bar;

    public bool tryGetTransitionAtBar(int bar, out Transition t)
    {
        var known = transitions.TryGetValue(bar, out var found);
        t = found ?? new(bar, default, default);
        return known;
    }

    /// <param name="toPart">-1 for silence.</param>
    public void StartVerticalTransition(int toPart, float defaultTransitionTime)
    {
        if (toPart >= verticalParts.Count || verticalParts.Count == 0) return;
        if (toPart == _currentPartIdx)
        {
            // It stays, also if it has begun to fade.
            if (_vTransitionToExecute is not null) Current?.audioSource.Volume = 1;
            _vTransitionToExecute = null;
            return;
        }
        if (verticalTransitionAtAnyTime)
        {
            var now = Current?.audioSource.Time ?? 0;
            (_vTransitionToExecute, _transitionType) = (new(now, now + defaultTransitionTime, toPart), Transition.eTransitionType.VERTICAL);
        }
        else if (Next(Transition.eTransitionType.VERTICAL) is { } next)
        {
            // A change of layer that waits already is kept.
            _vTransitionToExecute = new(getStartingTime(next), getEndingTime(next), _vTransitionToExecute?.nextPartIdx ?? toPart);
            (_transitionType, _auxPrevProcessedTime) = (Transition.eTransitionType.VERTICAL, null);
        }
    }

    public void StartHorizontalTransition(int toPart)
    {
        if (toPart >= verticalParts.Count) return;
        DropHorizontal();
        if (Next(Transition.eTransitionType.HORIZONTAL) is not { } next) return;
        _hTransitionToExecute = new(getStartingTime(next), 0, toPart);
        (_transitionType, _auxPrevProcessedTime) = (Transition.eTransitionType.HORIZONTAL, null);
        ScheduleSuccessor();
    }

    /// <summary>Once a frame, also when another song plays.</summary>
    public void Update()
    {
        if (_fading) verticalParts.ForEach(static part => part.Update());
        else if (barsPerSong >= 1 && Length > 0)
        {
            var now = getCurrentPlayingTime;
            var before = _auxPrevProcessedTime ?? now;
            _auxPrevProcessedTime = now;
            if (_transitionType == Transition.eTransitionType.VERTICAL && _vTransitionToExecute is { } vertical) Change(vertical, now, before);
            else if (_hTransitionToExecute is { } horizontal) HandOver(horizontal.startTime, now, before);
        }
        for (var i = 0; i < verticalParts.Count; i++)
        {
            var source = verticalParts[i].audioSource;
            if (i != _currentPartIdx && i != _vTransitionToExecute?.nextPartIdx && source.Volume > 0) source.Volume = Math.Max(0, source.Volume - FadePerFrame);
        }
    }

    private void Change(TransitionToExecute to, double now, double before)
    {
        var looped = now < before;
        if (now <= to.startTime && !looped) return;
        var (from, target) = (Current, verticalParts.ElementAtOrDefault(to.nextPartIdx));
        if (target is { audioSource.IsPlaying: false })
        {
            target.audioSource.Volume = 0;
            if (from is null) target.audioSource.PlayFrom(now);
            else target.audioSource.PlayInStepWith(from.audioSource);
        }
        if (now > to.endTime || looped && to.endTime >= Length)
        {
            if (target is not null) target.audioSource.Volume = 1;
            from?.Silence();
            (_currentPartIdx, _vTransitionToExecute) = (to.nextPartIdx, null);
            if (_hTransitionToExecute is not null) ScheduleSuccessor();
            return;
        }
        var share = (float)Math.Clamp((now - to.startTime) / (to.endTime - to.startTime), 0, 1);
        if (target is not null) target.audioSource.Volume = share;
        if (from is not null) from.audioSource.Volume = 1 - share;
    }

    private void HandOver(double at, double now, double before)
    {
        if (now > at && before <= at || now < before && at >= Length) onTransitionToNextGroup?.Invoke(this);
    }

    /// <summary>The nearest point ahead at which this kind of transition may happen.</summary>
    private Transition? Next(Transition.eTransitionType type)
    {
        var now = getCurrentPlayingTime;
        return transitions.Values.Where(t => (t.transitionType == type || t.transitionType == Transition.eTransitionType.VERTICAL_AND_HORIZONTAL)
            && getStartingTime(t) > now)
            .MinBy(getStartingTime);
    }

    /// <summary>The next song begins by itself, exactly on the beat; frames are too coarse for that.</summary>
    private void ScheduleSuccessor()
    {
        if (Current is not { } layer || !horizontalSequencePart.Exists(out var successor)
            || successor.verticalParts.ElementAtOrDefault(_hTransitionToExecute!.nextPartIdx) is not { } next) return;
        next.audioSource.Volume = 1;
        next.audioSource.PlayAfter(layer.audioSource, _hTransitionToExecute.startTime);
        (successor._currentPartIdx, successor._fading) = (_hTransitionToExecute.nextPartIdx, false);
    }

    private void DropHorizontal()
    {
        if (_hTransitionToExecute is null) return;
        Current?.audioSource.DropFollower();
        _hTransitionToExecute = null;
    }
}
