using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Presentation.BattleScreen;

/// <summary>Announces a wave for a moment.</summary>
public sealed class ScreenUIWaveInfo : Component
{
    [Part("Level")] private TextView mGOLevelTitle = null!;
    [Part("BannerLeft")] private ImageView? left = null;
    [Part("BannerRight")] private ImageView? right = null;

    private const float FadeTime = 0.25f;

    private Crono? mCrono;
    private float length;

    public void configure(float seconds, string levelName, int currentWave, int totalWaves, Colour colour)
    {
        mCrono = new Crono(length = seconds);
        UIUtils.setText(mGOLevelTitle, string.Create(CultureInfo.InvariantCulture, $"{levelName} - {currentWave} / {totalWaves}"));
        foreach (var side in new[] { left, right })
            if (side != null) side.Colour = colour;
        UIUtils.setGOVisible(Owner, true, false);
        foreach (var fx in Owner.GetAll<IUIFXAppear>()) fx.execute();
    }

    public void hide() => UIUtils.setGOVisible(Owner, false);

    protected override void OnCreated() => hide();

    protected override void OnFrame()
    {
        if (mCrono is null) return;
        UIUtils.setAlpha(Owner, Math.Clamp((float)(length - mCrono.CurrentTime) / FadeTime, 0, 1));
        if (!mCrono.Finished) return;
        mCrono = null;
        hide();
    }
}
