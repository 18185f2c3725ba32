using Stonewake.Engine.Ui;
using Stonewake.Rules.Economy;
using static Stonewake.Game.Flow.ManagerGameFlow.eGameState;

namespace Stonewake.Game.Economy;

/// <summary>The places where a good is found. Its parameters are the good's name and its type.</summary>
public sealed class PopupFindMore : IPopup
{
    [Part("Subtitle")] private TextView mSubtitle = null!;

    public override void configure(string parameters)
    {
        if (parameters.Split(';') is not [var name, var type]) return;
        UIUtils.setText(mSubtitle, TranslationsManager.Instance.get("TID_INVENTORY_RESOURCES_X", $"<color=#1ca933>{name}</color>"));
        var ways = ScrollBox.create(false, true, false, Owner, "Ways", ScrollBox.eScrollType.E_HORIZONTAL, false)!;
        foreach (var (shortcut, text, picture) in TCurrencyShortcut.getCurrencyChortcutsByType(DefinitionsManager.SharedInstance.Table<TCurrencyShortcut>(), type)?.Ways ?? [])
        {
            var way = ways.Content.Make<ItemFindMore>("UI/Popups/PopupInventory Items/FindMorePrefab");
            way.configure(shortcut, picture, text);
            ways.add(way.Owner);
        }
    }

    public override void forceClose() => ManagerGameFlow.getThis().changeState(E_INVENTORY, close);
}

/// <summary>One of these places, and the way there.</summary>
public sealed class ItemFindMore : Component
{
    [Part("Label")] private TextView mLabel = null!;
    [Part("Icon")] private ImageView mGOIcon = null!;
    [Part("ButtonGo")] private SceneObject mButtonGo = null!;
    [Part("Locked")] private SceneObject mGOLocked = null!;

    private string mShortcut = "";

    public void configure(string shortcut, string iconPath, string shortcutTID)
    {
        mShortcut = shortcut;
        mGOIcon.Sprite = World.Current.Assets.Load<Sprite>(iconPath);
        UIUtils.setText(mLabel, TranslationsManager.Instance.get(shortcutTID));
        var label = "";
        var isOpen = ManagerGameFlow.getThis().validateShortcut(shortcut, ref label);
        mButtonGo.SetActive(isOpen);
        mGOLocked.SetActive(!isOpen);
        if (ClosedPlaces.OpensAt(shortcut) is { Length: > 0 } level) UIUtils.setText(mGOLocked.GetBelow<TextView>(), level);
    }

    [Tap("ButtonGo")] private void __openGo() => ManagerGameFlow.getThis().executeShortcut(mShortcut);
}
