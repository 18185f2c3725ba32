using Stonewake.Engine.Animation;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.Portraits;

/// <summary>Takes pictures of models for the interface. All of them lie on a few large sheets, so a list of creatures is still drawn in few calls.</summary>
public sealed class PortraitStudio : Component
{
    private const int Cells = 8, CellSize = 208, MostSheets = 3;

    private sealed class Portrait(string path, PictureTarget sheet, int cell)
    {
        public readonly string Path = path;
        public readonly PictureTarget Sheet = sheet;
        public readonly Rect Area = new(cell % Cells / (float)Cells, cell / Cells / (float)Cells, 1f / Cells, 1f / Cells);
        public readonly List<TextureView> Waiting = [];
        public AssetRequest<ObjectTemplate>? Model;
        public bool IsTaken;
    }

    private readonly Dictionary<string, Portrait> portraits = [];
    private readonly Queue<Portrait> order = new(), due = new();
    private readonly List<PictureTarget> sheets = [];
    private ViewCamera? camera;

    public static PortraitStudio Instance => GameContext.SharedInstance.AddMainComponent<PortraitStudio>();

    /// <summary>Shows the creature on a view as soon as its picture is there.</summary>
    public void Show(TextureView view, CreatureData creature)
    {
        var portrait = Find("Scene/Creatures/" + creature.AnimationPath);
        foreach (var other in portraits.Values) other.Waiting.Remove(view);
        view.Texture = null;
        if (portrait.IsTaken) Put(portrait, view);
        else portrait.Waiting.Add(view);
    }

    protected override void OnFrame()
    {
        if (!due.TryPeek(out var next) || next.Model is not { IsDone: true } model) return;
        due.Dequeue();
        if (model.Asset.Exists(out var template)) Take(next, template);
        next.IsTaken = true;
        foreach (var view in next.Waiting)
            if (view.Exists()) Put(next, view);
        next.Waiting.Clear();
    }

    private static void Put(Portrait portrait, TextureView view) => (view.Texture, view.Window) = (portrait.Sheet, portrait.Area);

    private Portrait Find(string path)
    {
        if (portraits.TryGetValue(path, out var known)) return known;
        Portrait made;
        if (portraits.Count < MostSheets * Cells * Cells)
        {
            var cell = portraits.Count % (Cells * Cells);
            if (cell == 0) sheets.Add(new PictureTarget(Cells * CellSize, Cells * CellSize));
            made = new Portrait(path, sheets[^1], cell);
        }
        else
        {
            // The oldest picture makes room.
            var old = order.Dequeue();
            portraits.Remove(old.Path);
            made = new Portrait(path, old.Sheet, (int)MathF.Round(old.Area.Y * Cells) * Cells + (int)MathF.Round(old.Area.X * Cells));
        }
        made.Model = ZephraUtils.LoadPrioAsync<ObjectTemplate>(path);
        portraits[path] = made;
        order.Enqueue(made);
        due.Enqueue(made);
        return made;
    }

    /// <summary>The model comes and goes within the frame, so no other camera sees it.</summary>
    private void Take(Portrait portrait, ObjectTemplate template)
    {
        var model = template.Create();
        model.Node.LocalAngles = new Vector3(0, 152, 0);
        if (model.GetBelow<ClipPlayer>().Exists(out var player) && player["idle"] is { } pose)
        {
            (pose.Enabled, pose.Weight, pose.Time) = (true, 1, pose.Length / 4);
            player.Sample();
        }
        var box = model.GetBelow<BoxShape>().Exists(out var shape) ? shape.WorldBounds : new Bounds(Vector3.UnitY, new Vector3(2));
        if (camera == null)
        {
            camera = new SceneObject("Portrait Camera", Node).Add<ViewCamera>();
            camera.ComponentEnabled = false;
            (camera.Clear, camera.Background, camera.FieldOfView) = (ClearMode.Colour, Colour.Clear, 24);
        }
        var tall = MathF.Max(box.Size.Y, box.Size.X) / 1.05f;
        var middle = box.Centre;
        camera.Node.Position = middle + new Vector3(0, 0.17f, -0.985f) * (tall / (2 * MathF.Tan(12 * MathF.PI / 180)) + box.Size.Z / 4);
        camera.Node.LookAt(middle);
        (camera.Target, camera.Area, camera.OnlyBelow) = (portrait.Sheet, portrait.Area, model);
        camera.DrawNow();
        model.DestroyNow();
    }
}
