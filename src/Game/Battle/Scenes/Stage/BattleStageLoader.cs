using Stonewake.Engine.Places;

namespace Stonewake.Game.Battle.Scenes.Stage;

/// <summary>
/// Makes what battles ask for by path out of the recipes of places. "Scene/PuddingMoor_01" is the place with the points of its waves,
/// "Scene/Anchors/3AnchorAlly" are the marks of a team of three.
/// </summary>
public sealed class BattleStageLoader : IAssetLoader
{
    private const string Anchors = "Scene/Anchors/";
    private const float FacingTurn = 118;

    /// <summary>Where the allies stand: the back row looks through the gaps of the front row. Enemies stand mirrored.</summary>
    private static readonly Vector2[][] Marks =
    [
        [new(-2.8f, 0.2f)],
        [new(-2.2f, -0.6f), new(-4.2f, 1.4f)],
        [new(-2.1f, -0.9f), new(-4.9f, -0.6f), new(-4, 2.6f)],
        [new(-2, -1), new(-4.5f, -1), new(-3.7f, 2.4f), new(-6.4f, 2.4f)],
        [new(-2.3f, -1.2f), new(-4.5f, -1.2f), new(-1.7f, 2.6f), new(-4.1f, 2.6f), new(-6.5f, 2.6f)],
    ];

    /// <summary>Large teams are shown a little smaller.</summary>
    private static readonly float[] Sizes = [1.5f, 1.5f, 1.5f, 1.3f, 1.12f];

    private static readonly Vector3 BossMark = new(3.4f, 0, 1), AvatarMark = new(-7.6f, 0, 0.6f);

    public Type AssetType => typeof(ObjectTemplate);

    /// <summary>Battles of this world find their stages from now on.</summary>
    public static void Register() => SingletonManager.Get<Registration>();

    public Asset? Load(AssetStore store, string path)
    {
        if (path.StartsWith(Anchors, StringComparison.Ordinal)) return MakeAnchors(path[Anchors.Length..]);
        var end = path.LastIndexOf('_');
        if (end < 0 || !path.StartsWith("Scene/", StringComparison.Ordinal)) return null;
        // One of its own, because it becomes a part of the stage.
        return new PlaceLoader().Load(store, "Scene/Places/" + path["Scene/".Length..end]) is ObjectTemplate place ? MakeStage(place.Root) : null;
    }

    private static ObjectTemplate? MakeAnchors(string name)
    {
        var count = name[0] - '0';
        if (count < 1 || count > Marks.Length) return null;
        var side = name.Contains("Ally") ? 1 : -1;
        var root = SceneObject.Inert(name);
        for (var i = 0; i < count; i++) Mark(FormattableString.Invariant($"anchor{i + 1}"), new Vector3(Marks[count - 1][i].X, 0, Marks[count - 1][i].Y), Sizes[count - 1]);
        Mark("anchorBoss", BossMark * new Vector3(-1, 1, 1), Sizes[0]);
        Mark("avatar", AvatarMark, 1);
        return new ObjectTemplate(root);

        void Mark(string mark, Vector3 at, float size)
        {
            var node = SceneObject.Inert(mark, parent: root).Node;
            node.LocalPosition = at with { X = at.X * side };
            node.LocalAngles = new Vector3(0, FacingTurn * side, 0);
            node.LocalScale = new Vector3(size);
        }
    }

    private static ObjectTemplate MakeStage(SceneObject place)
    {
        var scene = SceneObject.Inert(place.Name);
        var arena = SceneObject.Inert("Arena", parent: scene);
        place.Node.SetParent(arena.Node, keepWorld: false);
        var configuration = SceneObject.Inert("Configuration", parent: arena);
        var view = place.Get<PlaceView>();
        var waves = view == null ? [] : view.Place.Waves;
        for (var i = 0; i < waves.Count; i++)
        {
            var wave = SceneObject.Inert(FormattableString.Invariant($"Wave{i + 1}"), parent: configuration);
            var camera = SceneObject.Inert("Camera", parent: wave).Node;
            camera.LocalPosition = waves[i].Camera;
            camera.LookAt(waves[i].Look);
            foreach (var team in (ReadOnlySpan<string>)["Enemies", "Allies"]) SceneObject.Inert(team, parent: wave).Node.LocalAngles = new Vector3(0, waves[i].Turn, 0);
        }
        return new ObjectTemplate(scene);
    }

    private sealed class Registration
    {
        public Registration() => World.Current.Assets.Add(new BattleStageLoader());
    }
}
