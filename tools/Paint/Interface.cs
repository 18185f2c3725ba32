using Stonewake.Engine.Ui;

namespace Stonewake.Paint;

/// <summary>Opens what the game shows over its scenes, with the real texts.</summary>
internal sealed class Interface(Studio studio)
{
    /// <summary>Names begin with Screen or Popup; a ":" brings parameters. "Messages" stands for all that the system tells.</summary>
    /// <param name="names">A language like "de" may come first, and then "full" for pictures as large as the display.</param>
    public void Save(string file, string[] names)
    {
        var language = "en";
        if (names[0].Length == 2) (language, names) = (names[0], names[1..]);
        if (names[0] == "full")
        {
            World.Current.Window.IsFullScreen = true;
            names = names[1..];
        }
        TranslationsManager.Instance.setLanguageFromISOStringNoUI(language, persist: false);
        ContentManager.InitDefinitions();
        GameContentManager.Instance.initializeContent();
        ExclusiveStonesManager.Instance.setWeekInYear(1);
        ExclusiveStonesManager.Instance.setMonthInYear(1);
        foreach (var (type, amount) in new[] { (Currency.eType.E_SOFT, 128_450), (Currency.eType.E_HARD, 1275), (Currency.eType.E_ENERGY, 48) })
            PlayerProfile.Instance.setCurrency(type, amount);

        // The game shall not start by itself, and some popups show what a screen has collected before.
        ManagerGameFlow.getThis().CurrentState = ManagerGameFlow.eGameState.E_CITY_BUILDING;
        ManagerGameFlow.getThis().sTempRewardPack = new TRewardPack(
        [
            new TSingleReward_SC(2400), new TSingleReward_Potion_Big(2), new TSingleReward_GatchaStone_Fire(1),
            new TSingleReward_Book(3), new TSingleReward_HeroOfTheMonthStone(1)
        ]);
        var single = names.Length == 1 && names[0] != "Messages";
        studio.ShootAll();
        var size = World.Current.Window.Size;
        var width = single ? (int)size.X : 640;
        var sheet = new Sheet(single ? 1 : names[0] == "Messages" ? 5 : 3, width, (int)(width * size.Y / size.X));
        foreach (var name in names)
        {
            if (name == "Messages")
            {
                foreach (var type in Enum.GetValues<PopupDialogSystemMessage.eType>())
                    Add(sheet, PopupDialogSystemMessage.OpenDialogSystemMessage(type, UIManager.eUILayer.E_SYSTEM_MESSAGES_UI), type.ToString());
                continue;
            }
            if (name is "Lists" or "Rewards" or "Tooltips" or "Bars" or "Canvases" or "Holders" or "Filter" or "Guild")
            {
                var sample = name switch
                {
                    "Lists" => Lists(),
                    "Rewards" => Rewards(),
                    "Tooltips" => Tooltips(),
                    "Canvases" => Canvases(),
                    "Holders" => Holders(),
                    "Filter" => Filter(),
                    "Guild" => Guild(),
                    _ => Bars()
                };
                Add(sheet, sample, name);
                Remove(sample);
                continue;
            }
            if (name.Contains('/'))
            {
                studio.HideScene();
                var piece = World.Current.Assets.Load<ObjectTemplate>(name)!.Create();
                UIManager.Instance.addElementToLayer(piece, UIManager.eUILayer.E_NORMAL_UI, keepTransform: false);
                if (piece.Get<ScreenPVPMainLeaguesItem>().Exists(out var player)) player.configureTest(1);
                Add(sheet, piece, name);
                Remove(piece);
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

    /// <summary>Every kind of widget with some goods, and what tells of something for a moment.</summary>
    private static SceneObject Rewards()
    {
        var board = Sample("UI/Samples/Rewards");
        const string Rune = "rune_11_2_2";
        RuneManager.Instance.addRune("1", Rune, null, isNew: true);
        var creature = CreatureManager.Instance.Skus.First();
        var pack = new TRewardPack(
        [
            new TSingleReward_SC(12_000), new TSingleReward_HC(40), new TSingleReward_Creature(1, creature), new TSingleReward_Rune(Rune, null, 1)
        ]);
        foreach (var type in Enum.GetValues<RewardsParser.eUIType>()) pack.addLoot(board.FindBelow(type.ToString()), null, type);
        for (var i = 0; i < pack.Count; i++)
            World.Current.Assets.Load<ObjectTemplate>("UI/Prefabs/Rewards/RewardCard")!
                .Create(board.FindBelow("Cards")!.Node).Get<RewardCard>()!.configure(null, pack.getRewardAt(i)!, i == 1);
        foreach (var name in new[] { "FloatingFeedbackText", "FloatingBattleNumbers" })
        {
            var text = World.Current.Assets.Load<ObjectTemplate>("UI/Prefabs/Art and FX/" + name)!.Create(board.FindBelow(name)!.Node).Get<FloatingText>()!;
            (text as FloatingFeedbackText)?.configure("TID_SELLING_CREATURES_MAX_CREATURES");
            (text as FloatingBattleNumbers)?.configure(-250, FloatingBattleNumbers.NumberColor.RED);
            (text.ComponentEnabled, text.RectNode.AnchoredPosition) = (false, default);
        }
        UIUtils.showNotBlockingLoader(board.FindBelow("Loader")!);
        UIUtils.createAuraIcon(board.FindBelow("Aura")!,
            CreatureManager.Instance.Skus.Select(CreatureManager.Instance.cloneFromBase)
                .First(static one => SpellManager.Instance.getCreatureAuraClonedConfigured(one!) is not null),
            null, avoidDisabled: true, null);
        UIUtils.setText(UIUtils.createTimerPrefab(board.FindBelow("Timer")!, "TID_SOLD"), "01:25:10");
        return board;
    }

    private static SceneObject Tooltips()
    {
        var board = Sample("UI/Samples/Tooltips");
        var spells = CreatureManager.Instance.Skus.Select(static sku => CreatureManager.Instance.get(sku)!)
            .SelectMany(static creature => creature.ActiveSpells.Select((_, index) => SpellManager.Instance.getCreatureSpellClonedConfigured(creature, index)))
            .OfType<CreatureSpell>()
            .ToArray();
        var texts = new[] { "TID_SELL_RUNES_POPUP_SELECT_TITLE", "TID_SELLING_CREATURES_GLYPHS_DIALOG_DESC", "2" };
        var places = 0;
        RuneManager.Instance.addRune("1", "rune_11_2_2", [("attack%", 6.5f), ("speed", 0.012f)], isNew: true);
        foreach (var path in Directory.GetFiles(World.Current.Assets.Folder.Root + "UI/Prefabs/Tooltips").Order())
        {
            var tooltip = World.Current.Assets.Load<ObjectTemplate>("UI/Prefabs/Tooltips/" + Path.GetFileNameWithoutExtension(path))!.Create(board.Node)
                .Get<ITooltip>()!;
            var rect = tooltip.RectNode;
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.AnchoredPosition) = (new(0, 1),
                new(0, 1), new(0, 1), new(30 + 630 * (places % 3), -20 - 330 * (places++ / 3)));
            tooltip.configure(tooltip switch
            {
                ShortDescTooltip => [texts[1]],
                LongDescTooltip => [texts[1], "3"],
                RewardDescListTooltip => ["shop_basket_tea"],
                RuneTooltip => ["1"],
                _ => texts
            });
            tooltip.translate();
            tooltip.setIcons(spells.MaxBy(static spell => spell.getBuffIcons().Count)!.getBuffIcons());
            tooltip.setReward(new TSingleReward_HC(3));
            tooltip.SetSpellInfo(spells.First(static spell => spell.InvolvesBuildWound()));
            tooltip.Owner.SetActive(true);
            tooltip.Get<AlphaGroup>()!.Alpha = 1;
            tooltip.ComponentEnabled = false;
        }
        return board;
    }

    /// <summary>All bars, with everything that can stand in them.</summary>
    private static SceneObject Bars()
    {
        var board = Sample("UI/Samples/Tooltips");
        var items = Enum.GetValues<INavBar.eItem>();
        var place = 0;
        foreach (var path in Directory.GetFiles(World.Current.Assets.Folder.Root + "UI/Prefabs/Navigation/NavigationBars").Order())
        {
            var bar =
                World.Current.Assets.Load<ObjectTemplate>("UI/Prefabs/Navigation/NavigationBars/" + Path.GetFileNameWithoutExtension(path))!.Create(board.Node)
                    .Get<INavBar>()!;
            bar.RectNode.AnchoredPosition = new(0, -200 * place);
            bar.setLeftNavigationItems([INavBar.eItem.E_BACK_BUTTON]);
            bar.setRightNavigationItems(items.Where(static item => item != INavBar.eItem.E_BACK_BUTTON).Skip(3 * place).Take(4), true);
            bar.setTitleTID("TID_CREATURE_PLURAL");
            foreach (var tip in bar.Owner.GetAllBelow<RefillTooltip>())
            {
                UIUtils.setAlpha(tip.Owner.FindBelow("MiniTooltipEnergy"), 1);
                UIUtils.setText(tip.Owner.FindBelow("Time"), "4m 32s");
            }
            place++;
        }
        return board;
    }

    /// <summary>A question of the guild with everything that it may show, under a banner.</summary>
    private static SceneObject? Guild()
    {
        var popup = UIUtils.showGuildConfirmationPopup("TID_POPUP_GUILD_MAINTENANCE_MODE",
            "TID_SELLING_CREATURES_GLYPHS_DIALOG_DESC", "UI/Assets/Icons/warning-big", null, null, null, "TID_OK", "TID_CANCEL");
        var dialog = popup!.Get<PopupDialogGuildsConfirmation>()!;
        dialog.setReward(new TSingleReward_HC(40));
        dialog.setTimer(static () => 95);
        UIUtils.showBuildingFeedbackText("TID_BATTLE_PASS_NEW_TIER", 12);
        return popup;
    }

    private static void Remove(SceneObject? shown)
    {
        if (!shown.Exists()) return;
        UIManager.Instance.removeElementFromLayer(shown);
        shown.DestroyNow();
    }

    private static SceneObject Sample(string path)
    {
        var sample = World.Current.Assets.Load<ObjectTemplate>(path)!.Create();
        UIManager.Instance.addElementToLayer(sample, UIManager.eUILayer.E_NORMAL_UI, keepTransform: false);
        return sample;
    }

    /// <summary>What the player may choose to see of his creatures, where only fire and water may go.</summary>
    private static SceneObject Filter()
    {
        var board = Sample("UI/Samples/Holders");
        var filter = board.Node.Make<CreatureListFilter>("UI/Prefabs/Lists/CreatureListFilter");
        filter.configure(null, "pve", levelFilter: new TLevelFilter("Elementfire;Elementwater"), showDuplicates: true);
        filter.addFilter("rank3;tag:furry");
        filter.Show();
        return board;
    }

    /// <summary>A team with a free place, and a creature with its runes and strengths.</summary>
    private static SceneObject Holders()
    {
        var board = Sample("UI/Samples/Holders");
        string[] skus = ["creature_0001", "creature_0200", "creature_0309", ""];
        for (var i = 0; i < skus.Length; i++)
        {
            var holder = Make(board.FindBelow("Anchor" + (i + 1))!);
            if (skus[i].Length == 0) holder.unSetUp(true);
            else holder.setUp(CreatureHolder.eMode.E_CHARACTER_SELECTION_POPUP, skus[i], null, false, "CharacterSelection");
        }
        var own = CreatureManager.Instance.get(CreatureManager.Instance.addCreature("creature_0002"))!;
        foreach (var rune in new[] { "rune_11_2_2", "rune_01_1_5" }) own.addRuneSku(RuneManager.Instance.addRune(rune, rune, null, isNew: false));
        Make(board.FindBelow("Creature")!).setUp(CreatureHolder.eMode.E_CHARACTER_MANAGEMENT_SCREEN, own.ID, null, true, "CharacterManagement");
        var stats = board.FindBelow("Stats")!.Node.Make<CreatureStatsPanel>("UI/Prefabs/Panels/CreatureStatsPanel");
        stats.setUp(IStatBarType.eStatBarType.E_SINGLE);
        stats.setValues(own.ID, true, IStatBarType.eIncrementType.E_RUNE_AS_INCREMENT);
        return board;

        static CreatureHolder Make(SceneObject place)
        {
            var holder = place.Node.Make<CreatureHolder>(CreatureHolder.Template);
            holder.setParentAndProcess(place.Node);
            return holder;
        }
    }

    private static SceneObject Canvases()
    {
        var board = Sample("UI/Samples/Canvases");
        foreach (var (place, sku) in new[] { ("One", "creature_0002"), ("Two", "creature_0200"), ("Three", "creature_0309") })
        {
            var canvas = board.FindBelow(place)!.Add<Canvas3DCreature>();
            canvas.configureScene(CreatureManager.Instance.cloneFromBase(sku)!, "CharacterViewer",
                0, CreatureHolder.eMode.E_CHARACTER_COLLECTION_DETAIL, withPlatform: true);
            canvas.Run(Finish(canvas));
        }
        return board;

        static IEnumerator<Stonewake.Engine.Time.Wait?> Finish(Canvas3DCreature canvas)
        {
            while (!canvas.Initialized) yield return null;
            canvas.configure();
        }
    }

    private static SceneObject Lists()
    {
        var sample = Sample("UI/Samples/Lists");
        foreach (var sku in CreatureManager.Instance.Skus)
        {
            var creature = CreatureManager.Instance.get(CreatureManager.Instance.addCreature(sku))!;
            (creature.Level, creature.IsFavorite) = (1 + (sku.GetHashCode() & 31), sku.EndsWith('7'));
        }
        var all = UIScrollListFilterClass.idObtainedAll(true, false, CreatureStats.eMode.E_CLASS_LEVEL,
            UIScrollListFilterTypeCreature.eScreenFilter.CHARACTER_MANAGEMENT, null, null);
        var fire = UIScrollListFilterClass.idObtainedCreatureElement("fire", false, false,
            CreatureStats.eMode.E_CLASS_LEVEL, UIScrollListFilterTypeCreature.eScreenFilter.GOD_ALTAR_SKILL_UP, null);
        _ = new UIScrollList(ScrollBox.eScrollType.E_VERTICAL, sample, multiple: true, center: false,
            canPick: true, all with { TitleTID = "All" }, fire with { TitleTID = "Fire" });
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
