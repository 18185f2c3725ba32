using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Collection;

/// <summary>The place of a creature in a screen: its model on a stand, and around it what the screen needs.</summary>
public sealed class CreatureHolder : Component
{
    public enum eMode
    {
        E_CHARACTER_SELECTION_POPUP, E_CHARACTER_MANAGEMENT_SCREEN,
        E_CHARACTER_VIEWER_SCREEN, E_CHARACTER_COMPARE_SCREEN, E_CHARACTER_COLLECTION_DETAIL
    }

    /// <summary>A place for a rune, with the shape that fits.</summary>
    public sealed record TRuneHole(string RuneShapeSku, CreatureHolderRune RuneHolder);

    public const string Template = "UI/Prefabs/Screens & Popups/CreatureHolder";

    private const string Removed = GlobalConstants.MENUS_SFX_FOLDER + "remove_creature", Selection = "CharacterSelection";

    [Part("ButtonCancel")] private PushButton mGOCancelButton = null!;
    [Part("ButtonCreatureDetail")] private PushButton mGOButtonCreatureDetail = null!;
    [Part("Light")] private ImageView light = null!;
    [Part("Runes")] private SceneObject mGORunes = null!;
    [Part("Base")] private SceneObject mGOBase = null!;
    [Part("CreatureInfo")] private SceneObject mGOCreatureInfo = null!;
    [Part("BigLevel")] private TextView mGOBigLevel = null!;
    [Part("CreatureName")] private TextView mNameText = null!;
    [Part("NewRank")] private NewRank mGOUpgrade = null!;

    private readonly List<TRuneHole> mRuneHoles = [];
    private Canvas3DCreature? mCanvas3D;
    private SceneObject? mGOGroundPlane;
    private Node? mModelAnchor;
    private Action<string, bool>? mCallWhenClose;
    private Action? mCallbackTouchRunes;
    private eMode mMode = eMode.E_CHARACTER_MANAGEMENT_SCREEN;

    /// <summary>Of the player's creature, or the sku of one that he doesn't own.</summary>
    public string ID { get; private set; } = "";
    public string Sku { get; private set; } = "";
    public bool HasCreature { get; private set; }
    public IReadOnlyList<TRuneHole> RuneHoles => mRuneHoles;

    public bool RunesEnabled { get => mGORunes.ActiveSelf; set => mGORunes.SetActive(value); }
    public bool PlusButtonsVisible { set => mRuneHoles.ForEach(hole => hole.RuneHolder.PlusVisible = value); }

    /// <summary>Asks for a creature.</summary>
    public bool BaseVisible { set => mGOBase.SetActive(value); }

    /// <summary>What it shows is there. An empty one has nothing to wait for.</summary>
    public bool IsFullyLoaded => !HasCreature || IsPartialyLoaded;
    public bool IsPartialyLoaded => mCanvas3D.Exists() && mCanvas3D.Loaded;
    public SceneObject? Model => mCanvas3D.Exists() ? mCanvas3D.Prefab : null;

    private bool IsForSelection => mMode == eMode.E_CHARACTER_SELECTION_POPUP;
    private bool CanBeEmptied => mMode is eMode.E_CHARACTER_SELECTION_POPUP or eMode.E_CHARACTER_COMPARE_SCREEN;

    /// <summary>Puts a creature into an empty place. One that is taken keeps its creature.</summary>
    /// <param name="callWhenClose">Hears the id when the player takes the creature out.</param>
    /// <param name="stage">From where the creature is seen: "CharacterManagement".</param>
    public void setUp(eMode mode, string id, Action<string, bool>? callWhenClose, bool runesEnabled, string stage, CreatureData? cd = null)
    {
        if (!HasCreature) Fill(mode, id, callWhenClose, stage, cd ?? CreatureManager.Instance.get(id));
        RunesEnabled = runesEnabled;
        BaseVisible = false;
        mGOButtonCreatureDetail.Owner.SetActive(IsForSelection);
    }

    /// <param name="forceShowSelectText">Asks for another creature, as team selection always does.</param>
    public void unSetUp(bool forceShowSelectText)
    {
        if (HasCreature && IsForSelection) GameAudioManager.SharedInstance.PlayGameSound(Removed, false, 0, 0, true);
        (HasCreature, ID) = (false, "");
        foreach (var part in new[] { mGOCancelButton.Owner, mGOButtonCreatureDetail.Owner, mGOCreatureInfo }) part.SetActive(false);
        mRuneHoles.ForEach(static hole => hole.RuneHolder.empty());
        var asks = forceShowSelectText || IsForSelection;
        BaseVisible = asks;
        light.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Glow@gold");
        if (asks) Canvas.configureVoidScene(Selection, 1);
        else if (mCanvas3D.Exists()) mCanvas3D.deallocate();
        if (mGOGroundPlane.Exists()) mGOGroundPlane.SetActive(asks);
    }

    public void cancel()
    {
        if (mCallWhenClose is not { } call) return;
        var id = ID;
        unSetUp(false);
        call(id, false);
    }

    /// <summary>Shows what the creature wears.</summary>
    public void RefreshRunes(CreatureData? cd = null)
    {
        if (!HasCreature || (cd ?? CreatureManager.Instance.get(ID)) is not { } creature || creature.CountRuneSlots != mRuneHoles.Count) return;
        for (var i = 0; i < mRuneHoles.Count; i++) mRuneHoles[i].RuneHolder.setRune(creature.getRuneOfShape(mRuneHoles[i].RuneShapeSku, i % 2)?.RuneSku ?? "");
    }

    public void setCallbackClickOnRunes(Action? callback) => mCallbackTouchRunes = callback;

    /// <summary>Loads the model of another creature ahead, for <see cref="replace"/>.</summary>
    public IEnumerator<Wait?> preload(string id) =>
        CreatureManager.Instance.get(id) is { } creature ? Canvas.preload(creature) : Enumerable.Empty<Wait?>().GetEnumerator();

    public void replace(string id)
    {
        if (CreatureManager.Instance.get(id) is not { } creature) return;
        Canvas.replace(creature);
        Canvas.SetParent(mModelAnchor, false);
        if (IsForSelection) ShowInfo(creature);
    }

    /// <summary>As soon as the model is there.</summary>
    public void playAnimation(string name)
    {
        if (mCanvas3D.Exists()) mCanvas3D.playAnimationWhenLoaded(name);
    }

    /// <summary>As large as the place.</summary>
    public static CreatureHolder In(SceneObject place)
    {
        var holder = place.Node.Make<CreatureHolder>(Template);
        holder.setParentAndProcess(place.Node);
        return holder;
    }

    /// <summary>Hands it to a screen, as large as the place there unless a size is given.</summary>
    public void setParentAndProcess(Node parent, bool worldPositionStays = false, Vector2? forcedSize = null)
    {
        Node.SetParent(parent, worldPositionStays);
        if (!worldPositionStays) RectNode.AnchoredPosition = Vector2.Zero;
        RectNode.SetSize(forcedSize ?? ((RectNode)parent).Rect.Size);
        if (mCanvas3D.Exists()) mCanvas3D.fit();
    }

    /// <summary>For creatures that stand on something of the screen's own.</summary>
    public void DestroyPlatform()
    {
        if (mGOGroundPlane.Exists() && mGOGroundPlane.FindChild("Model").Exists(out var model)) model.DestroyNow();
    }

    protected override void OnCreated()
    {
        mGOCancelButton.Clicked += cancel;
        mGOButtonCreatureDetail.Clicked += ShowDetail;
        for (var i = 0; RuneManager.Instance.getShapeAt(i) is { } shape; i++)
            foreach (var place in mGORunes.Node.Children.Where(place => place.Owner.Name.StartsWith(shape.Name, StringComparison.OrdinalIgnoreCase)).ToArray())
            {
                var rune = place.Make<CreatureHolderRune>(CreatureHolderRune.Template);
                rune.configure(shape.Sku);
                rune.Touched += () => mCallbackTouchRunes?.Invoke();
                mRuneHoles.Add(new TRuneHole(shape.Sku, rune));
            }
        foreach (var part in new[] { mGOCancelButton.Owner, mGOButtonCreatureDetail.Owner, mGOCreatureInfo, mGORunes }) part.SetActive(false);
        if (World.Current.Assets.Load<ObjectTemplate>("Scene/Objects/Platform/Platform").Exists(out var platform)) mGOGroundPlane = platform.Create();
        mModelAnchor = mGOGroundPlane.Exists() && mGOGroundPlane.FindChild("ModelAnchor").Exists(out var anchor) ? anchor.Node : null;
    }

    protected override void OnFrame()
    {
        if (!mCanvas3D.Exists() || !mCanvas3D.Initialized) return;
        mCanvas3D.AddTactile = HasCreature && !CanBeEmptied;
        mCanvas3D.configure();
        if (!mGOGroundPlane.Exists()) return;
        // The stand turns under the finger, and the model with it.
        mCanvas3D.changeTactilleControllerGO(mGOGroundPlane);
        mCanvas3D.changeTactilleControllerRotation(Vector3.Zero);
    }

    protected override void OnDestroyed()
    {
        if (mGOGroundPlane.Exists()) mGOGroundPlane.Destroy();
    }

    private Canvas3DCreature Canvas => mCanvas3D.Exists() ? mCanvas3D : mCanvas3D = PrepareCanvas();

    private Canvas3DCreature PrepareCanvas()
    {
        var canvas = Owner.Add<Canvas3DCreature>();
        UIUtils.setLayer(mGOGroundPlane, canvas.Layer);
        canvas.SetParent(mModelAnchor, false);
        return canvas;
    }

    private void Fill(eMode mode, string id, Action<string, bool>? callWhenClose, string stage, CreatureData? creature)
    {
        mMode = mode;
        mCallWhenClose = mode is eMode.E_CHARACTER_VIEWER_SCREEN or eMode.E_CHARACTER_COLLECTION_DETAIL ? null : callWhenClose;
        Sku = creature?.Sku ?? id;
        if (id.Length > 0) ID = id;
        HasCreature = creature is not null;
        if (mGOGroundPlane.Exists())
        {
            mGOGroundPlane.SetActive(true);
            mGOGroundPlane.Node.Rotation = Quaternion.Identity;
        }
        mGOCancelButton.Owner.SetActive(CanBeEmptied && HasCreature);
        mGOCreatureInfo.SetActive(IsForSelection && HasCreature);
        if (creature is null)
        {
            Canvas.configureVoidScene(stage, 1);
            return;
        }
        Canvas.configureScene(creature, stage, 1, mode, false);
        ShowInfo(creature);
        RefreshRunes(creature);
    }

    private void ShowInfo(CreatureData creature)
    {
        light.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Glow@" + creature.Element);
        mNameText.Text = TranslationsManager.Instance.get(creature.NameTID);
        mGOBigLevel.Text = creature.Level.ToString(CultureInfo.InvariantCulture);
        mGOUpgrade.configure(NewRank.eMode.E_AS_LAYOUT, creature);
    }

    private void ShowDetail()
    {
        if (ID.Length > 0) ManagerGameFlow.getThis().changeState(ManagerGameFlow.eGameState.E_CHARACTER_DETAIL, null, ID, "OWN");
    }
}
