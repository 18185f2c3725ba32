namespace Stonewake.Game.Creatures;

/// <summary>Where a creature's pictures are.</summary>
public static class CreaturePictures
{
    extension(CreatureData creature)
    {
        /// <summary>Fodder for heroic stars; it has a card of its own.</summary>
        public bool IsSpider => creature.Family == TTypeFamily.HEROIC_STRING;

        public UIUtils.CardType CardType => creature.IsSpider ? UIUtils.CardType.HEROIC : UIUtils.CardType.NORMAL;

        /// <summary>What stands for the creature in lists.</summary>
        public ObjectTemplate? CircularPrefab =>
            UIUtils.GetCircularCard(creature.IsSpider ? UIUtils.GetCircularPrefabPathHeroic() : UIUtils.GetCircularPrefabPathNormal());

        /// <summary>A skin brings a model for each shape of the creature, with the same number at its end.</summary>
        public string ModelPath =>
            SkinsManager.Instance.getSkin(creature.SkinSku) is { Prefab.Length: > 0 } skin ? skin.Prefab + creature.AnimationPath[^1] : creature.AnimationPath;

        public string PortraitPath => Portrait(creature.FileName, creature.Element);

        /// <summary>With the skin that it wears, if there is a picture of that.</summary>
        public Texture? PortraitTexture
        {
            get
            {
                var portrait = creature.SkinSku == ""
                    ? null
                    : AddressablesManager.Instance.LoadAsset<Texture>(Portrait(Path.GetFileName(creature.ModelPath), creature.Element));
                return portrait != null ? portrait : AddressablesManager.Instance.LoadAsset<Texture>(creature.PortraitPath);
            }
        }

        public Texture? PortraitDisabledTexture => World.Current.Assets.Load<Texture>($"Scene/Creatures/{creature.FileName}/UI/transparent_disabled_");
        public Texture? ElementTexture => World.Current.Assets.Load<Texture>("UI/Assets/Icons/icon-" + creature.Element);
    }

    /// <summary>A picture of its own for a spell that others have, too: one for all shapes of the creature, or for everybody.</summary>
    public static Sprite? OwnSpell(string fileName, string image)
    {
        const string pictures = "UI/CreatureSpells/";
        var family = fileName is [.. var name, '_', 'L', '1' or '2' or '3'] ? name : fileName;
        var assets = World.Current.Assets;
        return assets.Load<Sprite>($"{pictures}{family}_Spells/{image}").Exists(out var found) ? found : assets.Load<Sprite>(pictures + image);
    }

    private static string Portrait(string folder, string element) => $"Scene/Creatures/{folder}/UI/transparent_{element}_";
}
