using Stonewake.Engine.Ui;

namespace Stonewake.Game.Runes;

/// <summary>
/// A rune that has just been found, to keep or to sell. Its parameters are the state
/// to go back to, a ";" and the rune's id; what follows behind a "," is handed on.
/// </summary>
public sealed class PopupNewRune : IPopup
{
    private const string RESOURCE_AUDIO_NEW_RUNE = GlobalConstants.MENUS_SFX_FOLDER + "new_rune";

    [Part("RuneInfo")] private RuneInfo info = null!;
    [Part("AmountSell")] private TextView mGOAmountSell = null!;
    [Part("LimitationInfo")] private SceneObject mGOLimitationInfo = null!;
    [Part("ParticlesHolder")] private SceneObject mGOParticlesAnchor = null!;

    private ManagerGameFlow.eGameState prevState = ManagerGameFlow.eGameState.E_VICTORY;
    private string mRuneID = "", mSkus = "";
    private bool mSellPressed;

    public override void configure(string parameters)
    {
        if (parameters.Split(';') is [var state, var ids])
        {
            if (Enum.TryParse<ManagerGameFlow.eGameState>(state, out var known)) prevState = known;
            (mRuneID, mSkus) = ids.Split(',', 2) is [var first, var others] ? (first, others) : (ids, "");
        }
        UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIGodRays", mGOParticlesAnchor, "ui_godrays");
        GameAudioManager.SharedInstance.PlayUISound(RESOURCE_AUDIO_NEW_RUNE);
    }

    public override void translate()
    {
        info.setRuneSku(mRuneID);
        if (RuneManager.Instance.getRune(mRuneID) is { } rune)
            UIUtils.setText(info.Owner.FindBelow("RuneName"), TranslationsManager.Instance.get(RuneManager.Instance.getType(rune.TypeSku)?.Name + "_MAYUS"));
        mGOAmountSell.Text = UIUtils.formatWhole(RuneManager.Instance.getSCPriceForSellingRune(mRuneID));
        UIUtils.setLimitationInfo(mGOLimitationInfo);
    }

    protected override bool GetSoundsToLoad(List<string> sounds)
    {
        sounds.Add(RESOURCE_AUDIO_NEW_RUNE);
        return true;
    }

    [Tap("ButtonGet")]
    public override void forceClose() => ManagerGameFlow.getThis().changeState(prevState, close, mSkus);

    [Tap("ButtonSell")]
    private void __sell()
    {
        if (mSellPressed || !RuneManager.Instance.Obtained.ContainsKey(mRuneID)) return;
        mSellPressed = true;
        ManagerGameFlow.getThis().addActionRuneSell([mRuneID], forceClose);
    }
}
