using static Stonewake.Game.Content.TranslationsManager;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Content.Selection;

/// <summary>Changes the language of the game, here and for what the server writes to the player.</summary>
public sealed class PopupLanguageSelection : ChoicePopup
{
    public override void configure(string parameters)
    {
        var language = TranslationsManager.Instance.Language;
        Open(toIso(language).ToString(), UIScrollListFilterClass.idSettingsLanguage(language), center: false);
    }

    /// <summary>Back to the settings.</summary>
    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING_SETTINGS, close);

    protected override void Confirm()
    {
        if (Selected != TranslationsManager.Instance.ISO.ToString())
        {
            TranslationsManager.Instance.setLanguageFromISOString(Selected, persist: true);
            ManagerGameFlow.getThis().addActionProfileLanguage(Selected);
        }
        forceClose();
    }
}

public static class LanguageLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idSettingsLanguage(eLanguage selected) => new(new UIScrollListFilterTypeLanguages(selected));
    }
}

public sealed class UIScrollListFilterTypeLanguages(eLanguage selected) : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        if (!World.Current.Assets.Load<ObjectTemplate>("UI/Popups/PopupLanguageSelection Items/PopupLanguageSelectionItem").Exists(out var template))
            yield break;
        for (var language = eLanguage.english; language < eLanguage.E_COUNT; language++)
        {
            if (!isEnabled(language) && language != selected) continue;
            ChoiceItem.Add(box, template, toIso(language).ToString(), NameOf(language), language == selected);
            yield return null;
        }
    }
}
