using Stonewake.Engine.Ui;

namespace Stonewake.Game.Shop;

/// <summary>On the way to the sash: that its season is new, until the player has looked at it, and from then on how long it lasts. Between two
/// seasons nothing leads there.</summary>
public sealed class SeasonSign : Component
{
    private const long Late = 12 * 3600;

    [Part("SeasonNewFeedback")] private SceneObject isNew = null!;
    [Part("SeasonActiveFeedback")] private SceneObject isActive = null!;
    [Part("SeasonTextFeedback")] private TextView time = null!;
    [Part("NoSeasonFeedback")] private SceneObject isOver = null!;
    [Part("Icon")] private SceneObject icon = null!;

    private Colour early;
    private bool? leads;

    protected override void OnCreated()
    {
        early = time.Colour;
        Show();
    }

    protected override void OnFrame() => Show();

    private void Show()
    {
        var season = BattlePassManager.Instance;
        var (runs, news) = (season.IsSeasonActive(), season.IsNewSeason());
        if (leads != runs)
        {
            leads = runs;
            Owner.Get<PushButton>()!.Interactable = runs;
            icon.GetOrAdd<UIImageModifier>().SetState(runs ? UIImageModifier.EImageState.E_IMAGE_NORMAL : UIImageModifier.EImageState.E_IMAGE_DISABLED, false, false);
            isOver.SetActive(!runs);
        }
        UIUtils.setAlpha(isNew, runs && news ? 1 : 0);
        if (runs && news && isNew.Get<UIFXMoveFromTo>().Exists(out var hop) && !hop.Updating) hop.execute("");
        isActive.SetActive(runs && !news);
        if (!isActive.ActiveSelf) return;
        var left = season.GetSeasonRemainingTime();
        var words = TimeUtils.getShortTimeNoMonth(left);
        if (time.Text == words) return;
        UIUtils.setText(time, words);
        time.Colour = left <= Late ? Theme.Current.ColourOf("gold.dark") : early;
    }
}
