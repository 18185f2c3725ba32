using Stonewake.Engine.Ui;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Platform;

/// <summary>The settings over a battle, which stands still meanwhile, what its signs mean, and the way out of it.</summary>
public sealed class PopupSettingsBattle : IPopup
{
    [Part("Tabs")] private SceneObject tabs = null!;
    [Part("TabOptions")] private SceneObject options = null!;
    [Part("TabBattleInfo")] private SceneObject signs = null!;

    private UIScrollList? list;

    public override void configure(string parameters)
    {
        foreach (var item in Owner.GetAllBelow<IPopupSettingsItem>()) item.configure();
        _ = new ButtonGroup((tab, _) => Show(tab), tabs, "", autoClickFirst: true);
    }

    /// <summary>Back to the battle.</summary>
    [Tap("ButtonResume")]
    public override void forceClose()
    {
        PhotoModeManager.SetPhotoPausedMode(false);
        ManagerGameFlow.getThis().changeState(E_PLAYING, close);
        UIUtils.uiTrigger("OnCloseSettings");
    }

    /// <summary>The battle still stands, and nothing lies over it.</summary>
    [Tap("ButtonPhotoMode")]
    private void __goToPhotoMode()
    {
        ManagerGameFlow.getThis().changeState(E_PLAYING, close);
        UIUtils.uiTrigger("OnCloseSettings");
        PopupManager.Instance.open<PopupBattlePhoto>();
    }

    /// <summary>To where the battle was begun.</summary>
    [Tap("ButtonExitBattle")]
    private void Leave()
    {
        if (Scene.Current is { Mode.Home: { } home }) ManagerGameFlow.getThis().changeState(home.State, close, home.Name, home.Parameters);
    }

    private void Show(int tab)
    {
        options.SetActive(tab == 0);
        signs.SetActive(tab == 1);
        if (tab == 1)
            list ??= new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, Owner, multiple: false, center: false,
                canPick: false, "", "Signs", scrollBar: true, UIScrollListFilterClass.idSettingsBattleInfo());
    }
}

public static class BattleInfoLists
{
    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idSettingsBattleInfo() => new(new UIScrollListFilterTypeBattleInfo());
    }
}

/// <summary>Everything that can hang over a creature: first what helps it, then what does not.</summary>
public sealed class UIScrollListFilterTypeBattleInfo : IUIScrollListFilterType
{
    protected override IEnumerable<Wait?> Fill(ScrollBox box)
    {
        var signs = InGameIconsManager.Instance;
        var texts = TranslationsManager.Instance;
        box.add(box.Content.Make("UI/Popups/PopupSettingsBattleInfo/PopupSettingsBattleInfoInformation"));
        foreach (var (title, group) in new[] { ("TID_BATTLE_INFO_BUFFS", signs.getBuffs()), ("TID_BATTLE_INFO_DEBUFFS", signs.getDebuffs()) })
        {
            var heading = box.Content.Make("UI/Popups/PopupSettingsBattleInfo/PopupSettingsBattleInfoTitle");
            UIUtils.setText(heading, texts.get(title));
            box.add(heading);
            foreach (var sign in group)
            {
                var row = box.Content.Make("UI/Popups/PopupSettingsBattleInfo/PopupSettingsBattleInfoBuff");
                if (World.Current.Assets.Load<Sprite>(InGameIconsManager.Folder + sign.Icon).Exists(out var picture))
                    row.FindBelow("Icon")!.Get<ImageView>()!.Sprite = picture;
                UIUtils.setText(row.FindBelow("Title"), texts.get(signs.getTitleTid(sign.Ingredient)));
                UIUtils.setText(row.FindBelow("Body"), texts.get(signs.getDescTid(sign.Ingredient)));
                HelpLists.Grow(row);
                box.add(row);
                yield return null;
            }
        }
    }
}
