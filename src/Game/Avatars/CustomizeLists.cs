using static Stonewake.Game.Avatars.AvatarManager;

namespace Stonewake.Game.Avatars;

/// <summary>What the avatar can wear, by kind.</summary>
public static class CustomizeLists
{
    private static AvatarConfigurationsManager Looks => AvatarConfigurationsManager.Instance;

    extension(UIScrollListFilterClass)
    {
        public static UIScrollListFilterClass idAvatarGenre() => Of<ScreenAvatarMainCustomizeItemGenre>(2, static (item, i) => item.configure((eGenre)i));

        public static UIScrollListFilterClass idAvatarHair(eGenre genre) =>
            Of<ScreenAvatarMainCustomizeItemHair>(Looks.countHairsForGenre(genre), (item, i) => item.configure(Looks.getHairAt(genre, i)!.Model));

        public static UIScrollListFilterClass idAvatarHead(eGenre genre) =>
            Of<ScreenAvatarMainCustomizeItemHead>(Looks.countHeadsForGenre(genre), (item, i) => item.configure(Looks.getHeadAt(genre, i)!.Model));

        public static UIScrollListFilterClass idAvatarSkinColor() => Of<ScreenAvatarMainCustomizeItemSkin>(Looks.CountSkinColors,
            static (item, i) => item.configure(Looks.getUISkinColorAt(i), Looks.getSkinColorAt(i)));

        public static UIScrollListFilterClass idAvatarHairColor() =>
            Of<ScreenAvatarMainCustomizeItemHairColor>(Looks.CountHairColors,
                static (item, i) => item.configure(Looks.getUIHairColorAt(i), Looks.getHairColorAt(i)));

        public static UIScrollListFilterClass idAvatarEyesColor() =>
            Of<ScreenAvatarMainCustomizeItemEyesColor>(Looks.CountEyesColors,
                static (item, i) => item.configure(Looks.getUIEyesColorAt(i), Looks.getEyesColorAt(i)));

        public static UIScrollListFilterClass idAvatarSecondaryColor() =>
            Of<ScreenAvatarMainCustomizeItemSecondaryColor>(Looks.CountSecondaryColors,
                static (item, i) => item.configure(Looks.getUISecondaryColorAt(i), Looks.getSecondaryColorAt(i)));
    }

    private static UIScrollListFilterClass Of<T>(int count, Action<T, int> configure) where T : IScreenAvatarMainCustomizeItem =>
        new(new LookList<T>(count, configure));

    private sealed class LookList<T>(int count, Action<T, int> configure) : IUIScrollListFilterType where T : IScreenAvatarMainCustomizeItem
    {
        protected override IEnumerable<Wait?> Fill(ScrollBox box)
        {
            var template = World.Current.Assets.Load<ObjectTemplate>("UI/Screens/ScreenAvatarMain Items/ScreenAvatarMainCustomizeItems/" + typeof(T).Name);
            if (template == null) yield break;
            for (var i = 0; i < count; i++)
            {
                var item = template.Create(box.Content).Get<T>()!;
                configure(item, i);
                item.setEnabled(item.IsWorn(AvatarManager.Instance.AvatarTempData));
                box.add(item.Owner);
                if (item is not ShapeItem shape) continue;
                var look = AvatarManager.Instance.AvatarTempData.Copy();
                shape.Wear(look);
                box.Owner.GetOrAdd<AvatarFaceRenderer>().GenerateFace(shape.Picture, look, shape.IsFace);
                yield return null;
            }
        }
    }
}
