using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Ar;

/// <summary>A picture of a creature or of a battle: taken while it opens, then shown as a print that can be kept.
/// Its parameters say where it was taken, and of whom: "E_FROM_BATTLE_UI", or "E_FROM_MENAGERIE_AR;" and a sku.</summary>
public sealed class PopupPhotoPreview : IPopup
{
    public enum eComesFrom { E_FROM_MENAGERIE_AR, E_FROM_BATTLE_UI }

    private sealed class PhotoListener(PopupPhotoPreview popup) : PhotoModeManager.PhotoManagerListener
    {
        public override void onFinishTakingScreenshot(Picture screenShot)
        {
            if (popup.Exists()) popup.Show(screenShot);
        }
    }

    private const float c_fFlashTime = 1000, NarrowShare = 0.86f, WideShare = 0.56f;

    /// <summary>Around the picture.</summary>
    private static readonly Vector2 Paper = new(60, 76);

    [Part("PhotoFlash")] private SceneObject mGOPhotoFlash = null!;
    [Part("Photo")] private TextureView mGOPhotoImage = null!;
    [Part("Paper")] private RectNode paper = null!;
    [Part("Container")] private SceneObject mGOContainer = null!;
    [Part("PhotoComposition")] private SceneObject mGOPhotoComposition = null!;
    [Part("LocalLogo")] private SceneObject logo = null!;
    [Part("CreatureInfo")] private SceneObject mGOCreatureInfo = null!;
    [Part("CreatureName")] private TextView name = null!;
    [Part("Username")] private SceneObject mGOUsername = null!;
    [Part("UsernameText")] private TextView user = null!;
    [Part("PVPInfo")] private SceneObject mGOPVPInfo = null!;
    [Part("OponentText")] private TextView opponent = null!;
    [Part("ButtonShare")] private PushButton mGOShareButton = null!;
    [Part("Kept")] private TextView kept = null!;

    private readonly DeltaTimer mFlashTimer = new(usesTicks: false);
    private readonly List<string> captures = [];
    private eComesFrom mComeFrom;
    private string mCreatureSku = "";
    private bool mPlayingFlash;

    public override Action? BackCallback => forceClose;

    public override void configure(string parameters)
    {
        var parts = parameters.Split(';');
        if (Enum.TryParse<eComesFrom>(parts[0], out var from)) mComeFrom = from;
        if (mComeFrom is eComesFrom.E_FROM_MENAGERIE_AR) mCreatureSku = parts.ElementAtOrDefault(1) ?? "";
        TranslationsManager.localizeGameLogo(logo);
        var texts = TranslationsManager.Instance;
        user.Text = texts.get("TID_PHOTO_WITH", AvatarManager.Instance.Name);
        foreach (var info in new[] { mGOCreatureInfo, mGOUsername, mGOPVPInfo, mGOContainer, mGOPhotoFlash }) UIUtils.setGOVisible(info, false);
        if (mComeFrom is eComesFrom.E_FROM_BATTLE_UI)
        {
            if (Scene.Current is { IsPVPBattle: true } && PVPManager.Instance.EnemyInfo is { } enemy)
            {
                opponent.Text = texts.get("TID_PHOTO_AGAINST", enemy.Avatar.Name);
                UIUtils.setAlpha(mGOPVPInfo, 1);
            }
            else UIUtils.setAlpha(mGOUsername, 1);
        }
        else if (CreatureManager.Instance.get(mCreatureSku) is { } creature)
        {
            name.Text = texts.get(creature.NameTID);
            for (var rank = 1; rank <= 5; rank++) UIUtils.setActive(mGOCreatureInfo.FindBelow("Star" + rank), rank <= creature.Rank);
            UIUtils.setAlpha(mGOCreatureInfo, 1);
            UIUtils.setAlpha(mGOUsername, 1);
        }
        enableGameUI(false);
        PhotoModeManager.SetPhotoPausedMode(true);
        PhotoModeManager.EnterPhotoModeState(true);
        PhotoModeManager.SharedInstance.SetListener(new PhotoListener(this));
        PhotoModeManager.SharedInstance.TakeScreenshot();
        GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "picture", common: false);
    }

    public override void update()
    {
        if (!mPlayingFlash) return;
        UIUtils.setAlpha(mGOPhotoFlash, MathF.Max(0, 1 - (float)mFlashTimer.GetTime() / c_fFlashTime));
        mPlayingFlash = !mFlashTimer.IsFinished();
    }

    /// <summary>Back to where the picture was taken.</summary>
    [Tap("ButtonClose")]
    public override void forceClose()
    {
        ManagerGameFlow.getThis().changeState(mComeFrom is eComesFrom.E_FROM_BATTLE_UI ? E_PLAYING : E_CREATURE_VIEWER_AR);
        close();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        enableGameUI(true);
        PhotoModeManager.EnterPhotoModeState(false);
        PhotoModeManager.SetPhotoPausedMode(false);
        PhotoModeManager.SharedInstance.SetListener(null);
        PhotoModeManager.SharedInstance.CleanScreenshot();
        captures.ForEach(static capture => FileUtils.RemoveFileInDeviceStorage(capture));
    }

    private void Show(Picture screenShot)
    {
        mPlayingFlash = true;
        mFlashTimer.Start(c_fFlashTime, loop: false);
        mGOPhotoImage.Texture = screenShot;
        var shape = (float)screenShot.Width / screenShot.Height;
        var height = UIManager.REFERENCE_RESOLUTION.Y * (shape is >= 1.27f and <= 1.37f ? NarrowShare : WideShare);
        var size = new Vector2(height * shape, height);
        mGOPhotoImage.RectNode.SetSize(size);
        paper.SetSize(size + Paper);
        UIUtils.setGOVisible(mGOContainer, true);
        UIUtils.setGOVisible(mGOPhotoComposition, false);
        trigger("appearAnim");
    }

    private void enableGameUI(bool enabled)
    {
        if (mComeFrom is eComesFrom.E_FROM_BATTLE_UI)
        {
            PopupBattlePhoto.ShowBattleUI(enabled);
        }
        else if (ScreenManager.Instance.get("CharacterCollectionDetailAR").Exists(out var screen)
            && screen.Get<ScreenCharacterCollectionDetailAR>().Exists(out var viewer))
        {
            UIUtils.setGOVisible(viewer.GetCollectionControls(), enabled);
            viewer.Surface.EnableARTab(enabled);
        }
    }

    [Tap("ButtonShare")]
    private void __share()
    {
        if (PhotoModeManager.SharedInstance.GetCurrentScreenshot().Exists(out var picture)) PhotoModeManager.SharedInstance.Run(Share(picture));
    }

    /// <summary>The file is written aside, so that the pictures go on, and kept also if the player has closed its print meanwhile.</summary>
    private IEnumerator<Wait?> Share(Picture picture)
    {
        mGOShareButton.Interactable = false;
        // The next picture may be taken while this one is still being written.
        var capture = $"captures/{Path.GetRandomFileName()}.png";
        var file = FileUtils.GetDeviceStoragePath(capture);
        var writing = Task.Run(() =>
        {
            Directory.CreateDirectory(Path.GetDirectoryName(file)!);
            File.WriteAllBytes(file, PngFile.Write(picture));
        });
        while (!writing.IsCompleted) yield return null;
        var folder = HandOver(writing, file);
        if (!this.Exists())
        {
            FileUtils.RemoveFileInDeviceStorage(capture);
            yield break;
        }
        // Another program may read it later.
        captures.Add(capture);
        if (folder is not null) kept.Text = TranslationsManager.Instance.get("TID_PHOTO_KEPT", folder);
        // Pressed again, it would only lie there twice.
        mGOShareButton.Interactable = folder is null;
    }

    private static string? HandOver(Task writing, string file)
    {
        try
        {
            writing.GetAwaiter().GetResult();
            return NativeSharingManager.SharedInstance.Share(new NativeSharingManager.ShareContentConfig { m_strFilePaths = [file] });
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            World.Current.Log.Warning("A picture could not be kept: " + error.Message);
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_DISK_FULL, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
            return null;
        }
    }
}
