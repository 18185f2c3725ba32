using System.Globalization;
using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Runes;

/// <summary>All about one rune, with buttons for what can be done with it.</summary>
public abstract class ScreenCharacterRunesRunePanel : Component
{
    private const int OldMaxLevelGlyphs = 15;

    [Part("Rune")] private RunePicture icon = null!;
    [Part("RuneName")] private TextView title = null!;
    [Part("RuneRarity")] private TextView mGORarity = null!;
    [Part("RuneLevel")] private TextView mGOLevel = null!;
    [Part("RuneRank")] private SceneObject rank = null!;
    [Part("RuneStatMain")] private SceneObject mGOMainStat = null!;

    private Action? mCallbackWhenClose;

    public bool Visible { get; set { field = value; UIUtils.setGOVisible(Owner, value); } }
    protected string mRuneSku { get; private set; } = "";

    public void configure(Action callbackWhenClose)
    {
        mCallbackWhenClose = callbackWhenClose;
        Visible = false;
    }

    public void setRuneSku(string runeId)
    {
        var runes = RuneManager.Instance;
        if (runes.getRune(runeId) is not { } rune || runes.getType(rune.TypeSku) is not { } type || runes.getRarity(rune.RaritySku) is not { } rarity) return;
        mRuneSku = runeId;
        Visible = true;
        icon.show(rune, false);
        UIUtils.setText(title, TranslationsManager.Instance.get(type.Name));
        UIUtils.setText(mGORarity, TranslationsManager.Instance.get(rarity.Name));
        var number = rune.Level.ToString(CultureInfo.InvariantCulture);
        UIUtils.setText(mGOLevel, rune.Level > OldMaxLevelGlyphs ? $"<color=gold>{number}</color>" : number);
        foreach (var (index, star) in rank.Node.Children.Index()) UIUtils.setAlpha(star.Owner.FindBelow("Full"), index < rune.Rank ? 1 : 0);
        RuneStatRow.Fill(mGOMainStat, rune.MainStatName, rune.getMainStatValue(rune.MainStatName));
        string[] stats = [.. rune.SecondaryStats.Select(static roll => roll.Stat).Distinct()];
        for (var i = 0; Owner.FindBelow("RuneStatSecondary" + (i + 1)).Exists(out var row); i++)
        {
            UIUtils.setAlpha(row, i < stats.Length ? 1 : 0);
            if (i < stats.Length) RuneStatRow.Fill(row, stats[i], rune.getSecStatValue(stats[i]));
        }
    }

    public void refresh()
    {
        if (Visible) setRuneSku(mRuneSku);
    }

    protected void PowerUp() => Go(E_CHARACTER_MANAGEMENT_RUNES_POWER_UP);
    protected void Go(ManagerGameFlow.eGameState state) => ManagerGameFlow.getThis().changeState(state, null, mRuneSku);

    [Tap("ButtonSell")] private void __sell() => Go(E_CHARACTER_MANAGEMENT_RUNES_SELL);

    [Tap("ButtonClose")]
    private void __hide()
    {
        Visible = false;
        mCallbackWhenClose?.Invoke();
    }
}

/// <summary>A rune from the drawer.</summary>
public sealed class ScreenCharacterRunesUngravedRune : ScreenCharacterRunesRunePanel
{
    private Action<string>? mCallbackWhenEngrave;

    public void configure(Action<string> callbackWhenEngrave, Action callbackWhenClose)
    {
        mCallbackWhenEngrave = callbackWhenEngrave;
        configure(callbackWhenClose);
    }

    [Tap("ButtonEngrave")]
    private void __engrave()
    {
        if (LimitationsManager.Instance.isAttachedUnderLimit(0)) mCallbackWhenEngrave?.Invoke(mRuneSku);
        else ManagerGameFlow.getThis().changeState(E_CHARACTER_MANAGEMENT_RUNES_ENGRAVE_ERROR);
    }

    [Tap("ButtonPowerupLeft")] private void __powerup() => PowerUp();
}

/// <summary>A rune that the creature wears.</summary>
public sealed class ScreenCharacterRunesEngravedRune : ScreenCharacterRunesRunePanel
{
    [Tap("ButtonUngrave")] private void __ungrave() => Go(E_CHARACTER_MANAGEMENT_RUNES_UNGRAVE);
    [Tap("ButtonPowerupRight")] private void __powerup() => PowerUp();
}
