namespace Stonewake.Game.City;

/// <summary>What moves in the town by itself: Old Grumble breathes in his sleep, boats rock, and the mill turns.</summary>
public sealed class TownLife : Component
{
    private const float Breath = 0.9f, Deep = 0.018f, Swell = 1.2f, Tilt = 4, Lift = 0.05f, MillSpeed = 24;

    /// <summary>The axle of the mill.</summary>
    private static readonly Vector3 Hub = new(0, 3.05f, -1.02f);

    private readonly List<Node> boats = [];
    private Node? grumble, sails;

    protected override void OnCreated()
    {
        grumble = Find("GrumbleAnchor");
        sails = Find("SailsAnchor");
        for (var number = 1; Find($"BoatAnchor{number}").Exists(out var boat); number++) boats.Add(boat);
    }

    protected override void OnFrame()
    {
        var time = (float)(World.Current.Clock.RealTime % 3600);
        if (grumble.Exists()) grumble.LocalScale = new Vector3(1 + Deep * 0.4f * MathF.Sin(time * Breath), 1 + Deep * MathF.Sin(time * Breath), 1);
        for (var i = 0; i < boats.Count; i++)
        {
            var wave = time * Swell + i * 2.1f;
            boats[i].LocalAngles = new Vector3(Tilt * 0.5f * MathF.Cos(wave * 0.8f), 0, Tilt * MathF.Sin(wave));
            boats[i].LocalPosition = new Vector3(0, Lift * MathF.Sin(wave * 1.3f), 0);
        }
        if (!sails.Exists()) return;
        sails.LocalAngles = new Vector3(0, 0, time * MillSpeed % 360);
        sails.LocalPosition = Hub - Vector3.Transform(Hub, sails.LocalRotation);
    }

    /// <summary>The thing at a place of its own.</summary>
    private Node? Find(string anchor) => Owner.FindBelow(anchor).Exists(out var place) ? place.Node.Children.FirstOrDefault() : null;
}
