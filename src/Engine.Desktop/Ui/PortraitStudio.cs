using System.Collections.Concurrent;
using System.Numerics;
using Stonewake.Engine.Animation;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Models;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Scenes;

namespace Stonewake.Engine.Desktop.Ui;

/// <summary>Takes the pictures of models, one in each frame. A model is built on a worker thread before, and is gone again before anybody else looks.</summary>
internal sealed class PortraitStudio(World world)
{
    private const float FieldOfView = 20, ToTheWaist = 0.68f, Air = 1.06f;

    /// <summary>Taken soon after the start: the very first portrait waits for its shaders.</summary>
    private const string Practice = "Scene/Creatures/Blob/DewBlob1";
    private const int PracticeFrame = 30;

    // Only those on their way: afterwards they are in the album.
    private readonly ConcurrentDictionary<Order, TaskCompletionSource<Picture?>> pictures = new();
    private readonly ConcurrentQueue<Order> missing = new();
    private readonly List<(Order Order, AssetRequest<ObjectTemplate> Request)> waiting = [];
    private readonly PictureTarget target = new(ModelPortrait.Size * 3 / 2, ModelPortrait.Size * 3 / 2);
    private readonly Lazy<PictureTarget> largeTarget = new(static () => new(ModelPortrait.LargeSize * 4 / 3, ModelPortrait.LargeSize * 4 / 3));
    private readonly PortraitAlbum album = new(world);
    private ViewCamera? camera;
    private Order? taken;

    private sealed record Order(string Model, ModelPortrait.Shots Shot)
    {
        /// <summary>Under which the album knows it.</summary>
        public string Name => Shot == ModelPortrait.Shots.Whole ? Model : $"{Model}_{Shot}";
    }

    /// <summary>Larger than a portrait, for smooth edges. None if there is no such model.</summary>
    public Task<Picture?> Ask(string model, ModelPortrait.Shots shot = ModelPortrait.Shots.Whole)
    {
        var order = new Order(model, shot);
        if (pictures.TryGetValue(order, out var known)) return known.Task;
        var picture = pictures[order] = new TaskCompletionSource<Picture?>(TaskCreationOptions.RunContinuationsAsynchronously);
        Task.Run(() =>
        {
            if (album.Find(order.Name) is not { } kept)
            {
                missing.Enqueue(order);
                return;
            }
            picture.SetResult(kept);
            pictures.TryRemove(order, out _);
        });
        return picture.Task;
    }

    /// <summary>It has drawn in this frame.</summary>
    public bool IsAtWork { get; private set; }

    /// <summary>Called once a frame, before anything is drawn into the window.</summary>
    public void Work()
    {
        IsAtWork = false;
        if (world.Clock.Frame == PracticeFrame) Ask(Practice);
        while (missing.TryDequeue(out var order)) waiting.Add((order, world.Assets.LoadAsync<ObjectTemplate>(order.Model)));
        if (world.Service<GraphicsDevice>().Backend is not { } backend) return;
        if (taken is not null)
        {
            // Drawn in the frame before: now nobody has to wait for it.
            Finish(taken, backend.Read(TargetOf(taken)));
            taken = null;
        }
        var ready = waiting.FindIndex(entry => entry.Request.IsDone);
        if (ready < 0) return;
        var (name, request) = waiting[ready];
        if (request.Asset is { } template)
        {
            var shown = template.Create();
            Pose(shown, name.Shot);
            Aim(shown, name);
            IsAtWork = true;
            if (backend.Draw(camera!, inSteps: true)) taken = name;
            shown.DestroyNow();
            if (taken is null) return;
        }
        else Finish(name, null);
        waiting.RemoveAt(ready);
    }

    public void Dispose()
    {
        target.Release();
        if (largeTarget.IsValueCreated) largeTarget.Value.Release();
    }

    private PictureTarget TargetOf(Order order) => order.Shot == ModelPortrait.Shots.Whole ? target : largeTarget.Value;

    private void Finish(Order order, Picture? picture)
    {
        pictures[order].SetResult(picture);
        if (picture is null) return;
        Task.Run(() =>
        {
            album.Keep(order.Name, picture);
            pictures.TryRemove(order, out _);
        });
    }

    private static void Pose(SceneObject model, ModelPortrait.Shots shot)
    {
        if (model.GetBelow<PersonFace>() is { } face) face.Speaks = shot == ModelPortrait.Shots.Speaking;
        model.Node.LocalAngles = new Vector3(0, 152, 0);
        if (model.GetBelow<ClipPlayer>() is not { } player || player["idle"] is not { } idle) return;
        player.Stop();
        (idle.Enabled, idle.Weight, idle.Time) = (true, 1, idle.Length * 0.25f);
        player.Sample();
    }

    private void Aim(SceneObject model, Order order)
    {
        if (!camera.Exists())
        {
            var owner = new SceneObject("Portrait Camera");
            world.Scenes.Keep(owner);
            camera = owner.Add<ViewCamera>();
            // Switched off, so that it draws only when asked.
            camera.ComponentEnabled = false;
            (camera.Clear, camera.Background) = (ClearMode.Colour, Colour.Clear);
            (camera.FieldOfView, camera.Far) = (FieldOfView, 200);
        }
        (camera.OnlyBelow, camera.Target) = (model, TargetOf(order));
        var box = model.GetBelow<BoxShape>()?.WorldBounds ?? new Bounds(model.Node.Position + Vector3.UnitY, new Vector3(1, 2, 1));
        var high = MathF.Max(box.Size.Y, box.Size.X * 0.92f) * Air;
        var middle = box.Centre with { Z = model.Node.Position.Z };
        if (order.Shot != ModelPortrait.Shots.Whole)
        {
            // From just above the head, also where the width decides how much is seen.
            high *= ToTheWaist;
            middle.Y += (box.Size.Y * Air - high) / 2;
        }
        camera.Node.Position = middle + new Vector3(0, 0.1f, -1) * (high / (2 * MathF.Tan(FieldOfView * MathF.PI / 360)) + box.Size.Z / 2);
        camera.Node.LookAt(middle);
    }
}
