using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Collection;

/// <summary>A page of the book: one kind of creature, as the player would first meet it. Its parameter is the sku.</summary>
public sealed class ScreenCharacterCollectionDetail : IScreen
{
    [Part("CreatureHolderAnchor")] private SceneObject mGOCreatureHolder = null!;
    [Part("CreatureBasicInfo")] private CreatureBasicInfo mGOBasicInfo = null!;
    [Part("Lore")] private TextView mGOTextLore = null!;
    [Part("LoreScroll")] private ScrollView mGOScroll = null!;
    [Part("LoreTrack")] private SceneObject mGOScrollArrows = null!;
    [Part("Tags")] private CreatureTags mGOTagsAnchor = null!;
    [Part("CreatureStatsPanel")] private CreatureStatsPanel mGOStatsPanelAnchor = null!;
    [Part("CreatureSpellsPanel")] private CreatureSpellsPanel mGOSpellsAnchor = null!;
    [Part("SpellsTooltipAnchor")] private SceneObject mGOSpellsTooltipAnchor = null!;
    [Part("Aura")] private SceneObject mGOAura = null!;
    [Part("CreatureWikiPanel")] private CreatureWikiPanel mGOWikiAnchor = null!;
    [Part("ButtonGroup")] private ElementTwins elementGroupInfo = null!;
    [Part("Left")] private SceneObject mGOLeft = null!;
    [Part("Right")] private SceneObject mGORight = null!;
    [Part("ButtonAR")] private SceneObject mGOButtonAR = null!;

    /// <summary>Whether the creature can be photographed, and the way there.</summary>
    private sealed class ARGameListener(ScreenCharacterCollectionDetail source) : ARGameManager.ARGameListenerBase
    {
        public override void onARIsAvailableResult(bool available)
        {
            if (available) source.mGOButtonAR.SetActive(true);
        }

        public override void onNeedToAskForCameraPermission() =>
            PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_CAMERA_PERMISSION_REQUEST,
                UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);

        public override void onProceedWithARSurfaceSelector(bool cameraIsGranted)
        {
            if (cameraIsGranted && ManagerGameFlow.getThis().changeState(E_CREATURE_VIEWER_AR, source.close, source.mSku)) return;
            if (!cameraIsGranted)
                PopupDialogSystemMessage.OpenDialogSystemMessage(PopupDialogSystemMessage.eType.E_CAMERA_PERMISSION_SETTINGS,
                    UIManager.eUILayer.E_SYSTEM_MESSAGES_UI);
            ARGameManager.SharedInstance.UnInitialise();
        }
    }

    private CreatureHolder holder = null!;
    private string mSku = "";

    public override string GetName() => "CharacterCollectionDetail";
    public override string NavBar => "ScreenNavigationBar";
    public override INavBar.eItem[] RightNavBarComponents => [INavBar.eItem.E_HOME, INavBar.eItem.E_CURRENCY_HARD, INavBar.eItem.E_CURRENCY_SOFT];
    public override INavBar.eItem[] LeftNavBarComponents => [INavBar.eItem.E_BACK_BUTTON];
    public override bool IsFullyLoaded => holder.IsFullyLoaded;
    public override Action? BackCallback => () => ManagerGameFlow.getThis().changeState(E_CHARACTER_COLLECTION, close);

    /// <summary>The book itself and what lies below it go, too.</summary>
    public override Action? HomeCallback => () => ManagerGameFlow.getThis().changeState(E_CITY_BUILDING, FadeBlocker.FADE_BASIC, () =>
    {
        // Whoever came from his own creatures has seen them.
        if (ScreenManager.Instance.exists("CharacterManagement")) CreatureManager.Instance.Obtained.creaturesViewed();
        foreach (var below in new[] { "CharacterCollection", "CharacterManagement" }) ScreenManager.Instance.close(below);
        close();
    });

    public override void configure(string parameters)
    {
        __setTitleTID("TID_COLLECTION_DETAIL_TITLE");
        QualitySettingsManager.SharedInstance.SetBlendWeights(4);
        __setBackButtonMode(IBackButton.eType.E_ARROW_BACK);
        holder = CreatureHolder.In(mGOCreatureHolder);
        mGOStatsPanelAnchor.setUp(IStatBarType.eStatBarType.E_SINGLE);
        mGOWikiAnchor.configure(CreatureWikiPanel.eUsage.MENAGERIE);
        elementGroupInfo.Chosen += ShowOther;
        ShowOther(parameters);
        if (!GlobalConfiguration.USES_AR_KIT) return;
        ARGameManager.SharedInstance.SetListener(new ARGameListener(this));
        ARGameManager.SharedInstance.Initialise();
        Run(ARKitManager.SharedInstance.CheckARIsAvailable());
    }

    public override void close()
    {
        QualitySettingsManager.SharedInstance.ResetBlendWeights();
        base.close();
    }

    public override void translate()
    {
        if (CreatureManager.Instance.get(mSku) is not { } creature) return;
        mGOBasicInfo.translate();
        mGOStatsPanelAnchor.translate();
        mGOWikiAnchor.translate();
        UIUtils.setText(mGOTextLore, TranslationsManager.Instance.get(creature.LoreTID));
        mGOScroll.NormalisedPosition = Vector2.One;
    }

    public override void update() => mGOScrollArrows.SetActive(mGOScroll.VisibleShare.Y < 1);

    private void refreshData()
    {
        if (CreatureManager.Instance.get(mSku) is not { } creature) return;
        holder.unSetUp(false);
        holder.setUp(CreatureHolder.eMode.E_CHARACTER_COLLECTION_DETAIL, mSku, null, false, "CharacterViewer");
        mGOBasicInfo.setUp(creature, _xpVisible: false);
        mGOStatsPanelAnchor.setValues(mSku, true, IStatBarType.eIncrementType.E_NONE);
        mGOSpellsAnchor.setUp(mSku, mGOSpellsTooltipAnchor);
        mGOAura.SetActive(UIUtils.createAuraIcon(mGOAura, creature, mGOSpellsTooltipAnchor, avoidDisabled: true, null).Exists());
        mGOTagsAnchor.configure(mSku);
        mGOWikiAnchor.setCreatureSku(mSku);
        elementGroupInfo.Show(creature);
        mGOLeft.SetActive(NeighbourCreatures.Beside(mSku, -1) is not null);
        mGORight.SetActive(NeighbourCreatures.Beside(mSku, 1) is not null);
        translate();
    }

    [Tap("ButtonAR")]
    private void __arPressed()
    {
        ARGameManager.SharedInstance.Initialise();
        ARGameManager.SharedInstance.onPressedButtonAR();
    }

    [Tap("Left")] private void __prevPressed() => Turn(-1);
    [Tap("Right")] private void __nextPressed() => Turn(1);

    private void Turn(int by)
    {
        if (IsFullyLoaded && NeighbourCreatures.Beside(mSku, by) is { } next) ShowOther(next);
    }

    private void ShowOther(string sku)
    {
        mSku = sku;
        refreshData();
    }
}

/// <summary>What a creature looks like, in words.</summary>
public sealed class CreatureTags : Component
{
    public void configure(string sku)
    {
        Node.DestroyChildren();
        foreach (var name in CreatureManager.Instance.get(sku)?.Tags ?? [])
        {
            if (CreatureManager.Instance.getCreatureTag(name) is not { Visible: true } tag) continue;
            var row = Node.Make("UI/Prefabs/Lists/ListCreatureType");
            if (row.FindBelow("Icon").Exists(out var icon) && icon.Get<ImageView>().Exists(out var picture))
                picture.Sprite = World.Current.Assets.Load<Sprite>("UI/Assets/Icons/" + tag.Icon);
            UIUtils.setText(row.FindBelow("Text"), TranslationsManager.Instance.get(tag.TID));
        }
    }
}
