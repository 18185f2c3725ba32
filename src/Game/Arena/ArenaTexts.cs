using Stonewake.Engine.Ui;
using Stonewake.Rules.Arena;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Arena;

/// <summary>What several places of the arena say alike.</summary>
internal static class ArenaTexts
{
    public static string Number(long number) => UIUtils.formatWhole(number);

    public static string Percent(double ratio) => UIUtils.formatPercentage(Math.Round(ratio, MidpointRounding.ToEven));

    /// <summary>Of 1, with at most two decimals.</summary>
    public static string Share(double share) => UIUtils.formatPercentage(100 * share, 2);

    public static string Battles(long battles) => TranslationsManager.Instance.get("TID_PVP_PLAYED_BATTLES") + Number(battles);

    /// <summary>A number of victories in the colours of its run.</summary>
    public static void Paint(TextView number, TPVPWinStreakColors? colours)
    {
        var name = colours?.TextColor.Replace("color:", "") ?? "";
        if (name.Length == 0) return;
        number.Colour = ColorManager.Instance.getTextColorByName(name);
        if (number.Get<StonewakeFontEffects>().Exists(out var effects)) effects.EffectTintColor = ColorManager.Instance.getEffectByName(name);
    }

    public static Colour ColourOfRun(int victories) =>
        ColorManager.Instance.getTextColorByName(PVPManager.getWinStreakColor(victories)?.TextColor.Replace("color:", ""));

    /// <summary>Nothing for somebody without a house.</summary>
    public static void ShowHouse(SceneObject? icon, string sku)
    {
        var house = MagicHouseManager.Instance.getMagicHouse(sku);
        UIUtils.setActive(icon, house is not null);
        if (house is not null && icon.Exists() && icon.Get<ImageView>().Exists(out var picture)) picture.Sprite = World.Current.Assets.Load<Sprite>(house.Icon);
    }
}

internal static class ArenaWays
{
    /// <summary>To the choice of a team. The places of the arena are opened anew behind it.</summary>
    /// <param name="parameter">A team, or the id of an opponent.</param>
    public static void ToSelection(ScreenCharacterSelectionPVP.eType kind, string parameter = "") =>
        ManagerGameFlow.getThis().changeState(E_ARENA_SELECT, static () =>
        {
            foreach (var place in (string[])["PVPMain", "PVPManageTeam"]) Steps.Close(place);
        }, parameter.Length > 0 ? $"{kind}:{parameter}" : kind.ToString());
}
