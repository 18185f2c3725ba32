using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui;

/// <summary>Things that many screens show in the same way.</summary>
public static partial class UIUtils
{
    private const string Effects = "UI/Prefabs/Art and FX/", Banner = "UI/Screens/ScreenCityBuilding Items/ScreenCityBuildingFeedback";

    /// <summary>Of these texts only the newest stays on the screen.</summary>
    internal static class Latest<T> where T : FloatingText
    {
        public static readonly PerWorld<T?> Shown = new();
    }

    /// <summary>Says something for a moment; the newest takes the place of the one before.</summary>
    public static void showFeedbackText(string tid)
    {
        if (Replace<FloatingFeedbackText>(Effects + "FloatingFeedbackText").Exists(out var toast)) toast.configure(tid);
    }

    /// <param name="comesFromBattle">The numbers before these go at once.</param>
    public static SceneObject? showBattleNumbers(int amount, FloatingBattleNumbers.NumberColor colour, bool comesFromBattle = false)
    {
        const string path = Effects + "FloatingBattleNumbers";
        if (!(comesFromBattle ? Replace<FloatingBattleNumbers>(path) : Float<FloatingBattleNumbers>(path)).Exists(out var numbers)) return null;
        numbers.configure(amount, colour);
        return numbers.Owner;
    }

    /// <summary>A building can do something new, or will from this level on.</summary>
    public static void showBuildingFeedbackText(string text, int unlockAt)
    {
        if (Replace<ScreenCityBuildingFeedback>(Banner).Exists(out var banner))
            banner.configure(text, TranslationsManager.Instance.get("TID_LEVEL", unlockAt.ToString(CultureInfo.InvariantCulture)));
    }

    public static void BattlePassShowPopupTierUnlocked() => showBannerText("TID_BATTLE_PASS_NEW_TIER");

    /// <summary>Good news, over whatever the player does.</summary>
    public static void showBannerText(string text, string secondLine = "")
    {
        if (Replace<ScreenCityBuildingFeedback>(Banner, UIManager.eUILayer.E_FRONT_UI).Exists(out var banner)) banner.configure(text, secondLine);
    }

    /// <summary>Several of these may be open at the same time.</summary>
    public static SceneObject? showGuildConfirmationPopup(string title, string body, string icon, Action? closeCallback, TSingleReward? reward) =>
        Ask(title, body, icon, reward, dialog => dialog.setCloseCallback(closeCallback));

    public static SceneObject? showGuildConfirmationPopup(string title, string body, string icon,
        Action? first, Action? second, Action? closeCallback, string tidButton1, string tidButton2) =>
        Ask(title, "", icon, null,
            dialog => dialog.setTwoButtons(first, second, closeCallback, tidButton1, tidButton2, TranslationsManager.Instance.get(body)));

    public static void showGuildConfirmationPopup(string title, string body, string icon, Action? yesCallback, Action? noCallback, TSingleReward? reward) =>
        Ask(title, body, icon, reward, dialog => dialog.setYesNoCallbacks(yesCallback, noCallback));

    /// <summary>A creature's aura, alone below its parent; without a creature a button for the auras of a team. Null if the creature has none.</summary>
    /// <param name="tooltipAnchor">Where the icon tells what the aura does; it keeps silent without one.</param>
    public static SceneObject? createAuraIcon(SceneObject parent, CreatureData? creature, SceneObject? tooltipAnchor, bool avoidDisabled, Action? clicked)
    {
        if (creature is not null && SpellManager.Instance.getCreatureAuraClonedConfigured(creature) is null) return null;
        parent.Node.DestroyChildren();
        var icon = parent.Node.Make("UI/Prefabs/Lists/ListHeroicAuraSpell");
        ConfigureAuraIcon(icon, creature, tooltipAnchor, avoidDisabled, clicked);
        return icon;
    }

    public static void ConfigureAuraIcon(SceneObject icon, CreatureData? creature, SceneObject? tooltipAnchor, bool avoidDisabled, Action? clicked)
    {
        var aura = creature is null ? null : SpellManager.Instance.getCreatureAuraClonedConfigured(creature);
        if (aura is null && creature is not null || !icon.Get<ListHeroicAuraSpell>().Exists(out var shown)) return;
        shown.configure(aura, avoidDisabled, clicked);
        if (aura is null || tooltipAnchor == null) return;
        TooltipManager.Instance.remove(icon);
        TooltipManager.Instance.add(icon, tooltipAnchor, TooltipManager.eAnchorType.E_CENTER,
            TooltipManager.eTooltipType.E_AURA_TEXT_ICONS_BIG_TOOLTIP, TooltipManager.eOffsetType.E_LIST,
            aura.BuffIcons, aura, "TID_AURA_AFFECTATIONS_AURA", TranslationsManager.Instance.AuraUdatedTIDValue(aura), "-1");
    }

    /// <summary>How many runes the player carries.</summary>
    public static void setLimitationInfo(SceneObject block)
    {
        if (block.FindBelow("Inventory").Exists(out var inventory)) setText(inventory.FindBelow("Amount"), LimitationsManager.Instance.textFree(0));
        if (block.FindBelow("Used").Exists(out var used)) setText(used.FindBelow("Amount"), LimitationsManager.Instance.textAttached(0));
    }

    /// <summary>Shows that something is on its way and lets the player go on. It lives as long as its parent.</summary>
    public static void showNotBlockingLoader(SceneObject parent, float scale = 1) =>
        parent.Node.Make(Effects + "NotBlockingLoader").Node.LocalScale = new Vector3(scale);

    /// <summary>Answers the label on which the caller writes the remaining time.</summary>
    public static SceneObject? createTimerPrefab(SceneObject parent, string tid)
    {
        var timer = parent.Node.Make("UI/Prefabs/Timers/TimerPopups");
        setText(timer.FindBelow("TimerTitle"), TranslationsManager.Instance.get(tid));
        return timer.FindBelow("TimeLeft");
    }

    /// <summary>An effect below an element, with its sound. Weak devices go without both.</summary>
    public static SceneObject? CreateParticlesFor(string particlePath, SceneObject parent, string sfx) =>
        CreateParticlesFor(World.Current.Assets.Load<ObjectTemplate>(particlePath), parent, sfx);

    public static SceneObject? CreateParticlesFor(ObjectTemplate? template, SceneObject parent, string sfx)
    {
        if (template == null
            || QualitySettingsManager.SharedInstance.GetSavedPerformanceConfiguration() < GlobalConfiguration.MINIMUM_PERFORMANCE_CONFIGURATION_FOR_PARTICLES_UI)
            return null;
        if (sfx.Length > 0) GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + sfx);
        return template.Create(parent.Node);
    }

    /// <summary>Lets a panel of filters slide in and out when "ShowFilter" and "HideFilter" are called.</summary>
    public static void setFilterAnims(SceneObject filter) => setFilterAnimsPopup(filter, 685);

    public static void setFilterAnimsPopup(SceneObject filter, float movementY)
    {
        if (filter.Get<UIFXMovementWithOffset>() != null) return;
        foreach (var (trigger, way) in new[] { ("ShowFilter", movementY), ("HideFilter", -movementY) })
        {
            var move = filter.Add<UIFXMovementWithOffset>();
            (move.Trigger, move.Time, move.Y, move.Loop) = (trigger, 0.25f, way, false);
        }
    }

    /// <summary>Gives a button the look of the chosen one, or of the others.</summary>
    /// <param name="path">A folder where the pictures on the button have a form of their own for the chosen one, called "-active".</param>
    public static void enableButton(SceneObject? target, bool enabled, string path = "")
    {
        if (target == null || !target.Get<ImageView>().Exists(out var image)) return;
        if (FileOf(image) is { } frame)
            image.Sprite =
                World.Current.Assets.Load<Sprite>($"{frame}@{(enabled ? "gold" : frame.EndsWith("/Tab", StringComparison.Ordinal) ? "night" : "plum")}");
        if (path.Length == 0) return;
        foreach (var icon in target.GetAllBelow<ImageView>())
            if (icon != image && FileOf(icon) is { } file
                && World.Current.Assets.Load<Sprite>($"{path}/{Path.GetFileName(file).Replace("-active", "")}{(enabled ? "-active" : "")}")
                    .Exists(out var form)) icon.Sprite = form;
    }

    private static string? FileOf(ImageView image) => image.Sprite.Exists(out var sprite) && sprite.Texture is VectorPicture drawing ? drawing.Path : null;

    private static SceneObject? Ask(string title, string body, string icon, TSingleReward? reward, Action<PopupDialogGuildsConfirmation> choose)
    {
        const string path = "DialogGuildConfirmation";
        var texts = TranslationsManager.Instance;
        var popup = PopupManager.Instance.enqueue(PopupManager.Instance.FreeName(path), path,
            $"{PopupDialogInformative.Parameters(texts.get(title), texts.get(body))};{icon}", UIManager.eUILayer.E_NORMAL_UI);
        if (!popup.Exists() || !popup.Get<PopupDialogGuildsConfirmation>().Exists(out var dialog)) return popup;
        choose(dialog);
        if (reward is not null) dialog.setReward(reward);
        return popup;
    }

    private static T? Replace<T>(string path, UIManager.eUILayer layer = UIManager.eUILayer.E_NORMAL_UI) where T : FloatingText
    {
        if (Latest<T>.Shown.Value.Exists(out var before)) before.Remove();
        return Latest<T>.Shown.Value = Float<T>(path, layer);
    }

    private static T? Float<T>(string path, UIManager.eUILayer layer = UIManager.eUILayer.E_NORMAL_UI) where T : FloatingText
    {
        if (!World.Current.Assets.Load<ObjectTemplate>(path).Exists(out var template)) return null;
        var made = template.Create();
        UIManager.Instance.addElementToLayer(made, layer, keepTransform: false);
        return made.Get<T>();
    }
}
