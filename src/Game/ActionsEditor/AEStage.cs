using Stonewake.Engine.Animation;
using Stonewake.Game.ActionsEditor.Panels;

namespace Stonewake.Game.ActionsEditor;

/// <summary>The place behind the models, and who stands there: the one who is edited, and three rivals to aim at.</summary>
public sealed class AEStage
{
    private const string Wave = "Configuration/Wave1/";
    private const float FieldOfView = 25, Distance = 20, UsualShape = 16 / 9f, FlightSpeed = 5;

    /// <summary>The second one is the first target, so it stands in front.</summary>
    private static readonly (string Path, string Element, string Mark)[] Rivals =
        [
            ("Scene/Creatures/Plant/GardenSprite2", "earth", "anchor2"),
            ("Scene/Creatures/Blob/DewBlob2", "water", "anchor1"), ("Scene/Creatures/Golem/GateGolem1", "earth", "anchor3")
        ];

    private readonly List<AnimatorManager> m_Rivals = [];
    private SceneObject? m_RivalsAnchor, m_PlayerAnchor;
    private (Vector3 Position, Quaternion Rotation) allies, enemies;
    private Vector2 shift;
    private Vector3 middle;
    private bool m_bUsingRivalAsPlayerAnchor;
    private SceneObject? m_SceneCamera;
    private string place = "";

    /// <summary>Of the model that is edited.</summary>
    public float m_CurrentCreatureScale { get; set; } = 1;

    /// <summary>The middle of the free part of the window, from 0 to 1.</summary>
    public Vector2 FreeMiddle { get; set; } = new(0.5f);

    public int m_CurrentRivalIndex { get; private set; } = -1;

    /// <summary>The chosen rival, then the others.</summary>
    public IReadOnlyList<SceneObject> Targets =>
        [.. Enumerable.Range(0, m_Rivals.Count).Select(i => m_Rivals[(m_CurrentRivalIndex + i) % m_Rivals.Count].ModelRoot).OfType<SceneObject>()];

    public SceneObject? Rival => Targets.FirstOrDefault();

    /// <summary>The middle of the other side.</summary>
    public Vector3 OthersPosition => m_RivalsAnchor == null ? Vector3.Zero : m_RivalsAnchor.Node.Position;

    /// <summary>What the camera of actions sees is shown in a small picture.</summary>
    public bool ShowsCinematic { get; set; }

    /// <summary>Has the rivals built on other threads.</summary>
    public static IEnumerable<IPending> Load() => Rivals.Select(static rival => World.Current.Assets.LoadAsync<ObjectTemplate>(rival.Path));

    public void Create()
    {
        m_PlayerAnchor = new SceneObject("PlayerAnchor");
        m_RivalsAnchor = new SceneObject("Scene");
        m_PlayerAnchor.Node.Make("Scene/Anchors/1AnchorAlly");
        var marks = m_RivalsAnchor.Node.Make("Scene/Anchors/3AnchorEnemy");
        foreach (var (path, element, place) in Rivals)
        {
            var rival = CharacterHelper.CreateAnimatorManager(path, createShadow: true, isPopupModel: false, element, addHeightModifier: true);
            var mark = marks.FindBelow(place);
            if (rival is null || !rival.ModelRoot.Exists(out var root) || mark == null) continue;
            CharacterHelper.PostCreateAnimator(root, isPopupModel: false);
            Stand(root, mark);
            if (root.GetBelow<ClipPlayer>().Exists(out var player)) player.Play("idle");
            m_Rivals.Add(rival);
        }
        SelectNewRival();
        TakePlaces();
    }

    public void StandAsActor(SceneObject model)
    {
        var mark = m_PlayerAnchor == null ? null : m_PlayerAnchor.FindBelow("anchor1");
        if (mark == null) return;
        Stand(model, mark, m_CurrentCreatureScale);
    }

    /// <summary>Another rival becomes the target.</summary>
    public void SelectNewRival()
    {
        if (m_Rivals.Count > 0) m_CurrentRivalIndex = m_CurrentRivalIndex < 0 ? 1 : (m_CurrentRivalIndex + 1) % m_Rivals.Count;
    }

    /// <summary>Both sides change places, to see actions as the enemy's.</summary>
    public void ChangePlayerAnchor()
    {
        m_bUsingRivalAsPlayerAnchor = !m_bUsingRivalAsPlayerAnchor;
        Place();
        if (m_bUsingRivalAsPlayerAnchor) Fly("ACTION_CAMERA_BOSS_IN_BIG");
    }

    /// <summary>Shows a place that has been opened as a battle there begins, only faster.</summary>
    public void FlyIn(string scene)
    {
        place = scene;
        if (AEUIController.Instance.CurrentPanel != AEUIController.ePANEL.MARKETING_MODE) Fly("ACTION_CAMERA_IN_LOW");
    }

    private void Fly(string move)
    {
        if (m_SceneCamera.Exists()) m_SceneCamera.DestroyNow();
        var number = place.IndexOf('_');
        m_SceneCamera = number < 0 ? Scenario.MakeCameras(place, "Camera_01") : Scenario.MakeCameras(place[..number], "Camera" + place[number..]);
        ActionsManager.SharedInstance.PlayAction(m_SceneCamera, null, move, critical: true, FlightSpeed, 0);
    }

    public void SetVisible(bool rivals)
    {
        if (m_RivalsAnchor != null) m_RivalsAnchor.SetActive(rivals);
    }

    /// <summary>A place has been opened: everybody goes where its first wave stands.</summary>
    public void TakePlaces()
    {
        m_bUsingRivalAsPlayerAnchor = false;
        var arena = ObjectSearch.Find(Constants.Identifiers.ARENA);
        if (arena == null) return;
        allies = PointOf(arena, "Allies");
        enemies = PointOf(arena, "Enemies");
        // Where a battle's camera rests before and after the move of an action. It does not turn with the arena.
        if (arena.FindChild(Wave + "Camera").Exists(out var overview))
            BattleCameraManager.SharedInstance.SetPositionAndRotation(overview.Node.LocalPosition, overview.Node.LocalRotation);
        Place();
        Look(1);
    }

    public void Update()
    {
        m_Rivals.ForEach(static rival => rival.update());
        Look(1 - MathF.Exp(-8 * World.Current.Clock.RealDelta));
        // Opening a place switches the cameras of battles on.
        var cinematic = BattleCameraManager.SharedInstance.SceneCam;
        if (cinematic != null) cinematic.ComponentEnabled = ShowsCinematic;
    }

    private void Place()
    {
        if (m_PlayerAnchor == null || m_RivalsAnchor == null) return;
        var (own, others) = m_bUsingRivalAsPlayerAnchor ? (enemies, allies) : (allies, enemies);
        m_PlayerAnchor.Node.Place(own.Position, own.Rotation, Vector3.One);
        m_RivalsAnchor.Node.Place(others.Position, others.Rotation, Vector3.One);
        AEParticlesController.SetAttackAllBattlePosition(m_RivalsAnchor.Node.Position);
    }

    /// <summary>The middle of the stage stands in the middle of what the panels leave free.</summary>
    private void Look(float share)
    {
        var camera = ViewCamera.Main;
        if (camera != null && ActionsManager.SharedInstance.GetCurrentPlayingAction(m_SceneCamera) is not null
            && BattleCameraManager.SharedInstance.SceneCam.Exists(out var flying))
        {
            camera.FieldOfView = flying.FieldOfView;
            camera.Node.Place(flying.Node.Position, flying.Node.Rotation, Vector3.One);
            return;
        }
        var arena = ObjectSearch.Find(Constants.Identifiers.ARENA);
        var point = arena == null ? null : arena.FindChild(Wave + "Camera");
        if (camera == null || point == null) return;
        shift += (FreeMiddle - shift) * share;
        // A model that stands alone comes into the middle.
        var alone = m_PlayerAnchor == null || m_RivalsAnchor == null || m_RivalsAnchor.ActiveSelf ? null : m_PlayerAnchor.FindBelow("anchor1");
        middle += ((alone == null ? Vector3.Zero : alone.Node.Position with { Y = 0 }) - middle) * share;
        var rotation = point.Node.LocalRotation;
        // A narrow window needs more distance for the same width.
        var distance = Distance * MathF.Max(1, UsualShape / camera.Aspect);
        var high = 2 * MathF.Tan(FieldOfView * MathF.PI / 360) * distance;
        var aside = new Vector3((0.5f - shift.X) * high * camera.Aspect, (0.5f - shift.Y) * high, -distance);
        camera.FieldOfView = FieldOfView;
        camera.Node.Place(middle + new Vector3(0, 1.1f, 0) + Vector3.Transform(aside, rotation), rotation, Vector3.One);
    }

    private static (Vector3, Quaternion) PointOf(SceneObject arena, string name)
    {
        var mark = arena.FindChild(Wave + name);
        return mark == null ? (Vector3.Zero, Quaternion.Identity) : (mark.Node.Position, mark.Node.Rotation);
    }

    private static void Stand(SceneObject model, SceneObject mark, float scale = 1)
    {
        if (model.Node.Parent != mark.Node) model.Node.SetParent(mark.Node, keepWorld: false);
        model.Node.Place(Vector3.Zero, Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI), new Vector3(scale));
    }
}
