using Stonewake.Engine.Animation;
using Stonewake.Engine.Places;
using Stonewake.Engine.Recipes;

namespace Stonewake.Game.Presentation.Cameras;

/// <summary>
/// Makes rigs for cameras out of moves that are written as points: "Scene/Cameras/Battle.moves" holds those of all battles, and
/// the rig of a place has them and the flight into that place.
/// <code>
/// move BossIn 2.2
/// point 0 at 2 1.5 -9 look 3 3 2     // the share of the time, then as in places: x right, y up, z away from the viewer
/// point 1 stand                      // where the camera stands in battles
/// </code>
/// Each move that a rig has is there twice: with "High" at its end it begins and ends where the camera looks over tall fighters.
/// </summary>
public sealed class CameraMovesLoader : IAssetLoader
{
    private const string Folder = "Scene/Cameras/", Common = Folder + "Battle", Ending = ".moves", Intro = "In";
    private const string High = nameof(High);
    private const int IntroPoints = 12;

    /// <summary>From up there those in the back row are seen over the others.</summary>
    private static readonly Vector3 CameraRaise = new(0, 0.9f, -0.7f), LookRaise = new(0, 0.25f, 0);

    /// <summary>Moves that begin wherever an event wants, seen from the one who acts: x is right, z ahead.</summary>
    public const string Generic = "Generic";

    /// <summary>What battles ask of a rig that this class has made.</summary>
    public const string Actions = "Scene/Actions/BattleCameras";

    /// <summary>The part of the rig that carries the camera.</summary>
    public const string Bone = "Model/Armature/CameraBone";

    private static readonly RecipeWords Words = new("at look", "stand");

    /// <summary>Places lie in arenas, which are turned.</summary>
    private static readonly Quaternion Arena = Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2);

    private readonly record struct Point(float Share, Vector3 Eye, Vector3 Look);

    public Type AssetType => typeof(ObjectTemplate);

    /// <summary>None for an unknown place.</summary>
    public static ObjectTemplate? Find(string place) => FindRig(Folder + place);

    /// <summary>Any rig. Whoever asks the assets alone may get none, and then nobody gets that one any more.</summary>
    public static ObjectTemplate? FindRig(string path)
    {
        SingletonManager.Get<Registration>();
        return World.Current.Assets.Load<ObjectTemplate>(path);
    }

    public Asset? Load(AssetStore store, string path)
    {
        if (!path.StartsWith(Folder, StringComparison.Ordinal)) return null;
        if (store.Folder.FileOf(path, Ending) is { } own)
            return Make(path, Read(own, new Point(1, Vector3.Zero, Vector3.UnitZ), path == Folder + Generic ? Quaternion.Identity : Arena));
        if (!store.Load<Place>("Scene/Places/" + path[Folder.Length..]).Exists(out var place) || place.Waves is not [var first, ..]) return null;
        var high = first with { Camera = first.Camera + CameraRaise, Look = first.Look + LookRaise };
        return Make(path, [.. Rig(store, place, first, ""), .. Rig(store, place, high, High)]);
    }

    private static List<Clip> Rig(AssetStore store, Place place, WavePoint stand, string suffix)
    {
        var clips = store.Folder.FileOf(Common, Ending) is { } common ? Read(common, new Point(1, stand.Camera, stand.Look), Arena, suffix) : [];
        if (place.Intro is { } flight)
            clips.Add(Clip(Intro + suffix, flight.Seconds,
                [.. Enumerable.Range(0, IntroPoints + 1).Select(static step => step / (float)IntroPoints).Select(share =>
            {
                var (eye, look) = flight.At(share * flight.Seconds, stand);
                return new Point(share, eye, look);
            })], Arena));
        return clips;
    }

    private static List<Clip> Read(string file, Point stand, Quaternion turn, string suffix = "")
    {
        var clips = new List<Clip>();
        var points = new List<Point>();
        var lines = RecipeLine.ReadAll(File.ReadAllText(file), Words, Path.GetFileName(file));
        for (var i = 0; i < lines.Count; i++)
        {
            if (lines[i].Kind != "move") throw lines[i].Error("no move has begun");
            var move = lines[i];
            for (points.Clear(); i + 1 < lines.Count && lines[i + 1].Kind == "point"; i++)
            {
                var point = lines[i + 1];
                var share = point.Parse(point.Name);
                points.Add(point.Has("stand")
                    ? stand with { Share = share }
                    : new Point(share, point.Vector("at", Vector3.Zero), point.Vector("look", Vector3.Zero)));
            }
            clips.Add(Clip(move.Name + suffix, move.Parse(move.Names[^1]), points, turn));
        }
        return clips;
    }

    private static FieldClip Clip(string name, float seconds, List<Point> points, Quaternion turn)
    {
        var clip = new FieldClip { Name = name, Length = seconds };
        var places = points.ConvertAll(point => (point.Share, At: Vector3.Transform(point.Eye, turn),
            Angles: Angles.Of(Angles.Towards(Vector3.Transform(point.Look - point.Eye, turn)))));
        foreach (var axis in "xyz")
        {
            var part = axis - 'x';
            clip.Add($"{Bone}:Node.LocalPosition.{axis}", new Curve([.. places.Select(place => new Vector2(place.Share, place.At[part]))]));
            // From -180 to 180 degrees, or the camera would turn the long way round.
            clip.Add($"{Bone}:Node.LocalAngles.{axis}",
                new Curve([.. places.Select(place => new Vector2(place.Share, place.Angles[part] > 180 ? place.Angles[part] - 360 : place.Angles[part]))]));
        }
        return clip;
    }

    private static ObjectTemplate Make(string path, List<Clip> clips)
    {
        var root = SceneObject.Inert(Path.GetFileName(path));
        var above = root;
        foreach (var name in Bone.Split('/')) above = SceneObject.Inert(name, parent: above);
        root.Add<ClipPlayer>().Clips = clips;
        return new ObjectTemplate(root);
    }

    private sealed class Registration
    {
        public Registration() => World.Current.Assets.Add(new CameraMovesLoader());
    }
}
