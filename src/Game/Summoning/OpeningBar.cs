namespace Stonewake.Game.Summoning;

/// <summary>Lets a bar at the upper edge make room for what is being opened.</summary>
internal static class OpeningBar
{
    public const string Away = "OnTapChest", Back = "OnTapedChest";

    private const float Time = 0.25f;

    public static void Prepare(SceneObject? bar)
    {
        if (!bar.Exists() || bar.Get<UIFXMovementWithOffsetRT>().Exists()) return;
        var height = ((RectNode)bar.Node).Rect.Height;
        Move(Away, height);
        Move(Back, -height);

        void Move(string name, float way)
        {
            var move = bar.Add<UIFXMovementWithOffsetRT>();
            (move.Trigger, move.Y, move.Time, move.Loop) = (name, way, Time, false);
        }
    }
}
