using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;
using Stonewake.Engine.Assets;
using Stonewake.Engine.Scenes;
using Stonewake.Game.Content;
using Stonewake.Game.Economy;
using Stonewake.Game.Creatures;
using Stonewake.Game.Ui;
using Stonewake.Game.Ui.Lists;

namespace Stonewake.Paint;

/// <summary>Opens what the game shows over its scenes, with the real texts.</summary>
internal sealed class Interface(Studio studio)
{
    /// <summary>Names begin with Screen or Popup; a ":" brings parameters. "Messages" stands for all that the system tells.</summary>
    public void Save(string file, string[] names)
    {
        TranslationsManager.Instance.setLanguageFromISOStringNoUI("en", persist: false);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        foreach (var (type, amount) in new[] { (Currency.eType.E_SOFT, 128_450), (Currency.eType.E_HARD, 1275), (Currency.eType.E_ENERGY, 48) }) PlayerProfile.Instance.setCurrency(type, amount);

        var single = names.Length == 1 && names[0] != "Messages";
        var sheet = new Sheet(single ? 1 : names[0] == "Messages" ? 5 : 3, single ? 1280 : 640, single ? 720 : 360);
        foreach (var name in names)
        {
            if (name == "Messages")
            {
                foreach (var type in Enum.GetValues<PopupDialogSystemMessage.eType>())
                    Add(sheet, PopupDialogSystemMessage.OpenDialogSystemMessage(type, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI), type.ToString());
                continue;
            }
            if (name == "Lists")
            {
                Add(sheet, Lists(), name);
                continue;
            }
            var parts = name.Split(':', 2);
            var parameters = parts.ElementAtOrDefault(1) ?? "";
            // A popup lies over the screen before it.
            if (parts[0].StartsWith("Screen", StringComparison.Ordinal)) ScreenManager.Instance.closeAll();
            Add(sheet, parts[0].StartsWith("Popup", StringComparison.Ordinal)
                ? PopupManager.Instance.enqueue(parts[0][5..], parts[0][5..], parameters, UIManager.eUILayer.E_NORMAL_UI)
                : ScreenManager.Instance.enqueue(parts[0][6..], parameters, UIManager.eUILayer.E_NORMAL_UI), parts[0]);
        }
        sheet.Save(file);
    }

    private static SceneObject Lists()
    {
        var sample = World.Current.Assets.Load<ObjectTemplate>("UI/Samples/Lists")!.Create();
        UIManager.Instance.addElementToLayer(sample, UIManager.eUILayer.E_NORMAL_UI, keepTransform: false);
        foreach (var sku in CreatureManager.Instance.Skus)
        {
            var creature = CreatureManager.Instance.get(CreatureManager.Instance.addCreature(sku))!;
            (creature.Level, creature.IsFavorite) = (1 + (sku.GetHashCode() & 31), sku.EndsWith('7'));
        }
        var all = UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL, UIScrollListFilterTypeCreature.eScreenFilter.CHARACTER_MANAGEMENT, null, null);
        var fire = UIScrollListFilterClass.idObtainedCreatureElement("fire", false, false, CreatureStats.eMode.E_CLASS_LEVEL, UIScrollListFilterTypeCreature.eScreenFilter.GOD_ALTAR_SKILL_UP, null);
        _ = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, sample, multiple: true, center: false, canPick: true, all with { TitleTID = "All" }, fire with { TitleTID = "Fire" });
        return sample;
    }

    private void Add(Sheet sheet, SceneObject? opened, string name)
    {
        if (opened == null) return;
        Picture picture;
        var frames = 0;
        do
        {
            picture = studio.ShootAll();
            PopupManager.Instance.update();
        }
        while (!studio.IsFinished || ++frames < 40);
        sheet.Add(picture, name);
        PopupManager.Instance.closeAll();
    }
}
