using Stonewake.Engine.Ui;
using static Stonewake.Game.Platform.GameNotificationsManager;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>The small sign at the corner of whatever has news for the player.</summary>
public sealed class NotificationGlobe : Component
{
    public const string Template = "UI/Prefabs/Art and FX/NotificationGlobe";

    /// <summary>They only tell of something. Red is for what can be had.</summary>
    private static readonly eNotificationType[] News =
    [
        eNotificationType.E_HAVE_TRIGGERED_OFFERS, eNotificationType.E_HAVE_STARTER_OFFERS,
        eNotificationType.E_HAVE_EVOLUTION_OFFERS, eNotificationType.E_HAVE_EVENT_OFFERS,
        eNotificationType.E_HAVE_NEW_CREATURES, eNotificationType.E_NEW_SKIN,
    ];

    /// <summary>Seconds from beat to beat, and how long one takes.</summary>
    private const double Pause = 1.6, Beat = 0.5;

    private bool beats;

    /// <summary>Shows itself by the game's own rule.</summary>
    [TemplateField] public eNotificationType Kind { get; set; } = eNotificationType.NONE;

    public NotificationGlobeType Colour
    {
        set
        {
            if (Get<ImageView>().Exists(out var face))
                face.Sprite = World.Current.Assets.Load<Sprite>("UI/Art/Frames/Badge@" + (value == NotificationGlobeType.BLUE ? "sky" : "ember"));
        }
    }

    public void Show(BadgeSign sign)
    {
        UIUtils.setAlpha(Owner, sign.Shown ? 1 : 0);
        if (sign.Shown) UIUtils.setText(Get<TextView>(), UIUtils.getNotificationStringFromAmount(sign.Amount));
    }

    protected override void OnCreated()
    {
        if (!Get<TextView>().Exists(out var count) || count.Text.Length == 0) Show(false);
        if (Kind != eNotificationType.NONE)
            GameNotificationsManager.Instance.addNotification(Kind, Owner, News.Contains(Kind) ? NotificationGlobeType.BLUE : NotificationGlobeType.RED);
    }

    protected override void OnFrame()
    {
        var time = World.Current.Clock.RealTime % Pause;
        if (time > Beat && !beats || UIUtils.getAlpha(Owner) == 0) return;
        beats = time <= Beat;
        Node.LocalScale = new Vector3(beats ? 1 + 0.1f * MathF.Sin((float)(time / Beat) * MathF.PI) : 1);
    }
}
