using System.Text.RegularExpressions;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;
using Stonewake.Rules.Tutorial;

namespace Stonewake.Game.Tutorial;

/// <summary>Shows a conversation, one line after the other. A tap shows the rest of a line, the next one goes on.</summary>
public sealed partial class TutorialDialog : Component
{
    /// <summary>Letters in each of thirty pictures a second, however many there really are.</summary>
    private const int SPEED = 3, Pictures = 30;
    private const int Soon = 1;
    private const float Leaving = 0.5f, Coming = 0.2f, BarelySeen = 0.01f;
    /// <summary>Seconds after which he is heard although he can't be seen.</summary>
    private const double LongestWait = 4;
    private const double MouthMoves = 8, Letters = 22, Syllable = 0.11;      // in a second of speech

    private static readonly Colour Listening = new(0.4f, 0.4f, 0.4f, 1);

    [Part("Container")] private SceneObject container = null!;
    [Part("CharacterName")] private RectNode _characterNameBand = null!;
    [Part("Name")] private TextView _characterNameText = null!;
    [Part("MessageBody")] private TextView _sentenceText = null!;
    [Part("CharacterArtL")] private ImageView _portraitL = null!;
    [Part("CharacterArtR")] private ImageView _portraitR = null!;
    [Part("LaceL")] private ImageView _laceL = null!;
    [Part("LaceR")] private ImageView _laceR = null!;
    [Part("InputBlocker")] private SceneObject _inputBlocker = null!;
    [Part("Next")] private SceneObject next = null!;

    private readonly VisualFXManager fades = new();
    private Conversation _conversation = new();
    private IPending[] portraits = [];
    private SceneObject? mouth;
    private bool _dirty = true, _needsVeil;
    private int _currentCharacter;
    private double lettersDue;
    private double? leavesAt;
    private Sentence? shown;
    private bool isHeard, areShown;
    private double heardAt, speaksUntil, mumblesAt;

    public static TutorialDialog? Open => TutorialFactory.IsMessageObjectCreated ? TutorialFactory.MessageObject.Get<TutorialDialog>() : null;

    public bool isDone => _conversation.IsDone;
    public Conversation getConversation() => _conversation;

    /// <summary>Nothing behind the dialog can be touched.</summary>
    public bool blockInput { set => UIUtils.setGOVisible(_inputBlocker, true, value); }

    private string CurrentText => _conversation.GetSentence() is { } line ? TranslationsManager.Instance.get(line.Text) : "";

    /// <summary>A battle that has a result is over, though one still sees it.</summary>
    public static bool IsInBattle => ScreenUI.Open.Exists() && !PopupManager.Instance.exists("VictoryNavNew");

    /// <summary>Outside of battles it shades what lies behind it.</summary>
    public static void Show(Conversation conversation)
    {
        var shown = TutorialFactory.MessageObject;
        UIManager.Instance.addElementToLayer(shown, UIManager.eUILayer.E_TUTORIAL_UI, keepTransform: false);
        shown.Get<TutorialDialog>()!.reset(conversation, !IsInBattle);
    }

    public void reset(Conversation conversation, bool needsVeil)
    {
        (_conversation, _currentCharacter, leavesAt, _dirty, shown, isHeard) = (conversation, 0, null, true, null, false);
        heardAt = World.Current.Clock.RealTime;
        fades.clear();
        UIUtils.setAlpha(Owner, 1);
        portraits = [.. conversation.GetSpeakers().SelectMany(PicturesOf)];
        container.SetActive(false);
        _needsVeil = needsVeil;
        if (needsVeil) TutorialManager.Instance.VeilObject(Owner);
    }

    /// <summary>Whoever takes a spell below the wheel of elements has taken it, and not only put the wheel away.</summary>
    [Tap("InputBlocker")]
    private void OnTapBeside()
    {
        OnTap();
        if (!TutorialFactory.IsDiagramShown) return;
        foreach (var thing in PointerRouter.Current.HitAll(InputState.Current.Position))
            if (thing.GetAbove<ScreenUISpell>().Exists(out var spell)) spell.Press();
    }

    [Tap("ButtonSkip")]
    public void OnTap()
    {
        if (isDone || !isHeard) return;
        _dirty = true;
        if (_currentCharacter < CurrentText.Length) _currentCharacter = CurrentText.Length;
        else
        {
            _currentCharacter = 0;
            _conversation.Next();
        }
    }

    /// <summary>Nobody speaks before he is there.</summary>
    public bool HasCome => Array.TrueForAll(portraits, static picture => picture.IsDone);

    /// <summary>Leaves out the rest.</summary>
    public void OnSkip()
    {
        while (!isDone) _conversation.Next();
    }

    /// <summary>Fades out and goes.</summary>
    public void Destroy()
    {
        leavesAt ??= World.Current.Clock.RealTime + Leaving;
        fades.clear();
        fades.addAlpha(Owner, Leaving, 0, IEaseFunction.eType.E_LINEAL, false, false, 0);
    }

    public void forceUpdate() => OnFrame();

    protected override void OnCreated()
    {
        foreach (var portrait in new[] { _portraitL, _portraitR }) UIUtils.setAlpha(portrait.Owner, 0);
        UIUtils.setGOVisible(_characterNameBand.Owner, false);
        _sentenceText.Text = _characterNameText.Text = "";
    }

    protected override void OnFrame()
    {
        // Who rests in a battle hears the end of it afterwards.
        var isCovered = !HasCome || !_needsVeil && PopupManager.Instance.PopupsOpen;
        if (container.ActiveSelf == isCovered) container.SetActive(!isCovered);
        if (isCovered) return;
        if (!_needsVeil && !ScreenUI.Open.Exists()) OnSkip();
        if (_conversation.GetSentence() is { } line)
        {
            if (shown != line) ShowSpeakers(shown = line);
            if (IsHeard()) Say(line);
        }
        else if (leavesAt is null) Destroy();
        fades.update();
        areShown = !fades.Updating;
        if (mouth.Exists())
            mouth.SetActive(leavesAt is null && World.Current.Clock.RealTime < speaksUntil && (int)(World.Current.Clock.RealTime * MouthMoves) % 2 == 0);
        if (InputState.Current.WasKeyPressed(Key.Back) && !PopupManager.Instance.exists(ButtonSkipTutorial.Prompt)) OnTap();
        if (leavesAt is not { } end || World.Current.Clock.RealTime < end) return;
        TutorialManager.Instance.Release(Owner);
        UIManager.Instance.removeElementFromLayer(Owner);
        Owner.Destroy();
    }

    private void Say(Sentence line)
    {
        var text = CurrentText;
        if (_currentCharacter < text.Length)
        {
            lettersDue += SPEED * Pictures * World.Current.Clock.RealDelta;
            var letters = (int)Math.Round(lettersDue);
            lettersDue -= letters;
            _currentCharacter = NextPoint(text, _currentCharacter, letters);
            Mumble();
        }
        else if (!_dirty) return;
        _sentenceText.Text = processTextSetAlphaTo(text, _currentCharacter);
        next.SetActive(_currentCharacter == text.Length);
        _dirty = false;
    }

    /// <summary>
    /// The box comes with the first speaker, whose picture may have to be painted. That begins when he is shown,
    /// which the clock doesn't tell: the whole time can pass in one frame.
    /// </summary>
    private bool IsHeard()
    {
        var waited = World.Current.Clock.RealTime - heardAt;
        if (!isHeard && (waited > LongestWait || areShown && !IsAwaited(_portraitL) && !IsAwaited(_portraitR)))
        {
            isHeard = true;
            PaintOthers();
        }
        UIUtils.setAlpha(container, isHeard ? MathF.Min(1, UIUtils.getAlpha(container) + (float)World.Current.Clock.RealDelta / Coming) : BarelySeen);
        return isHeard;
    }

    /// <summary>Whoever speaks later is painted while the first one is heard. What can't be seen at all is not painted.</summary>
    private void PaintOthers()
    {
        foreach (var person in _conversation.GetSpeakers().Where(person => person != shown?.Speaker && person != shown?.OtherSpeaker))
        {
            if (DefinitionsManager.SharedInstance.Table<TInterlocutor>()[person] is not { } known) continue;
            var faint = new SceneObject("Other", container.Node, rect: true);
            ((RectNode)faint.Node).SetSize(Vector2.One);
            var picture = faint.Add<ImageView>();
            (picture.Sprite, picture.IsTouchTarget) = (World.Current.Assets.Load<Sprite>(known.Prefab), false);
            picture.Colour = Colour.White.WithAlpha(BarelySeen);
        }
    }

    private static bool IsAwaited(ImageView portrait) =>
        portrait.Sprite.Exists(out var picture) && picture.Texture is Engine.Models.ModelPortrait { IsAwaited: true };

    private void Mumble()
    {
        if (World.Current.Clock.RealTime < mumblesAt) return;
        mumblesAt = World.Current.Clock.RealTime + Syllable;
        GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "talk", pitchVariation: 0.12f);
    }

    /// <summary>Never in the middle of a tag.</summary>
    private static int NextPoint(string text, int from, int letters)
    {
        var point = Math.Min(from + letters, text.Length);
        var (end, begin) = (text.IndexOf('>', point), text.IndexOf('<', point));
        return end >= 0 && (begin < 0 || begin > end) ? end + 1 : point;
    }

    /// <summary>Letters that are still to come are there already and cannot be seen, so the others stay where they are.</summary>
    private static string processTextSetAlphaTo(string text, int shown)
    {
        if (shown >= text.Length) return text;
        var begin = text[..shown];
        var isColoured = begin.LastIndexOf("<color", StringComparison.Ordinal) > begin.LastIndexOf("</color", StringComparison.Ordinal);
        return $"{begin}{(isColoured ? "</color>" : "")}<color=#00000000>{ColourTag().Replace(text[shown..], "")}</color>";
    }

    /// <summary>Who speaks stands bright on his side, with his name below; who listens stands opposite.</summary>
    private void ShowSpeakers(Sentence line)
    {
        areShown = false;
        var people = DefinitionsManager.SharedInstance.Table<TInterlocutor>();
        var (speaker, listener) = (people[line.Speaker], people[line.OtherSpeaker]);
        var isRight = line.Position == Sentence.ePosition.RIGHT || line.Position == Sentence.ePosition.ANY && listener is null && PointsLeft();
        Show(isRight ? _portraitR : _portraitL, speaker, Colour.White);
        Show(isRight ? _portraitL : _portraitR, listener, Listening);
        UIUtils.setGOVisible(_characterNameBand.Owner, speaker is not null);
        if (mouth.Exists()) mouth.SetActive(false);
        speaksUntil = World.Current.Clock.RealTime + CurrentText.Length / Letters;
        if (speaker is null) return;
        mouth = (isRight ? _portraitR : _portraitL).Owner.FindBelow("Mouth");
        if (mouth.Exists()) mouth.Get<ImageView>()!.Sprite = World.Current.Assets.Load<Sprite>(speaker.Prefab + Engine.Models.PortraitLoader.Speaking);
        _characterNameText.Text = TranslationsManager.Instance.get(speaker.Tid);
        _laceL.Colour = _laceR.Colour = UIUtils.hexStrtoColor(speaker.Color, applyAlpha: false);
        _characterNameBand.AnchoredPosition = _characterNameBand.AnchoredPosition with { X = (isRight ? _portraitR : _portraitL).RectNode.AnchoredPosition.X };
    }

    private static IEnumerable<IPending> PicturesOf(string person)
    {
        if (DefinitionsManager.SharedInstance.Table<TInterlocutor>()[person] is not { } known) yield break;
        yield return World.Current.Assets.LoadAsync<Sprite>(known.Prefab, Soon);
        yield return World.Current.Assets.LoadAsync<Sprite>(known.Prefab + Engine.Models.PortraitLoader.Speaking, Soon);
    }

    private void Show(ImageView portrait, TInterlocutor? person, Colour light)
    {
        if (person is not null) portrait.Sprite = World.Current.Assets.Load<Sprite>(person.Prefab);
        portrait.Colour = light;
        fades.clear(portrait.Owner);
        fades.addAlpha(portrait.Owner, Coming, 0, IEaseFunction.eType.E_QUAD_OUT, false, false, person is null ? 0 : 1);
    }

    /// <summary>Nobody stands before what is pointed at.</summary>
    private static bool PointsLeft() =>
        TutorialManager.Instance.GetCurrentHighlight().Exists(out var sign) && sign.Node.Position.X < World.Current.Window.Size.X / 3;

    [GeneratedRegex("</?color[^>]*>")]
    private static partial Regex ColourTag();
}
