using System.Globalization;
using Stonewake.Engine.Models;

namespace Stonewake.Game.Presentation.Characters;

/// <summary>The avatar's model is put together: body and weapon by level, head and hair by choice, colours by house.</summary>
public static partial class CharacterHelper
{
    private const string Complements = "Scene/Avatar/Complements/";
    private const int HighestPiece = 99;

    public const string AvatarPath = "Scene/Avatar/Avatar";

    /// <summary>The avatar as it fights; the player's own unless another one is named.</summary>
    public static AnimatorManager CreateAvatar(TAvatarData? avatar = null) => CreateFighter(AvatarPath, "", made => DressAvatar(made, avatar ?? Own, isPopupModel: false));

    /// <summary>For the interface: without a shadow, and at the height that its stage gives it.</summary>
    public static AnimatorManager? CreateAvatarForCanvas(TAvatarData avatar)
    {
        var made = CreateAnimatorManager(AvatarPath, createShadow: false, isPopupModel: true, "", addHeightModifier: false);
        if (made is not null) DressAvatar(made, avatar, isPopupModel: true);
        return made;
    }

    /// <summary>The models that an avatar is made of; without one, the player's.</summary>
    public static IEnumerable<string> AvatarPieces(TAvatarData? avatar = null)
    {
        avatar ??= Own;
        var (genre, visual) = (AvatarManager.genreEnumToStr(avatar.Genre), AvatarManager.Instance.getVisual(avatar));
        return new[]
        {
            AvatarPath, FindComplement($"{Complements}Body/body_{genre}_lv", visual), FindComplement($"{Complements}Weapon/weapon_{genre}_lv", visual),
            FindComplement($"{Complements}Head/head_{genre}_", Number(avatar.Head)),
            FindComplement($"{Complements}Overhead/overhead_{genre}_", Number(avatar.Overhead)),
        }.OfType<string>();
    }

    /// <summary>Puts the pieces and colours on that were chosen.</summary>
    public static void DressAvatar(AnimatorManager made, TAvatarData avatar, bool isPopupModel)
    {
        if (!World.Current.Assets.HasPictures) return;
        var house = avatar.HouseSku == "" ? AvatarManager.NO_HOUSE_NAME : MagicHouseManager.Instance.getMagicHouse(avatar.HouseSku)?.Name ?? "";
        LoadAvatarComplements(made.ModelRoot, house, AvatarManager.genreEnumToStr(avatar.Genre),
            AvatarManager.Instance.getVisual(avatar), avatar.Head, avatar.Overhead, isPopupModel);
        made.setSkinColor(avatar.SkinColor);
        made.setHairColor(avatar.HairColor);
        made.setEyesColor(avatar.EyesColor);
        made.setSecondaryColor(avatar.SecondaryColor);
    }

    /// <param name="genre">"boy" or "girl".</param>
    /// <param name="head">Numbers of the chosen pieces.</param>
    public static void LoadAvatarComplements(SceneObject? avatar, string house, string genre, int level, string head, string overhead, bool isPopupModel)
    {
        var body = avatar == null ? null : avatar.FindChild("Model");
        if (body == null) return;
        foreach (var piece in (ReadOnlySpan<string>)["Body", "Weapon"])
        {
            var made = CreateAvatarComplement(body.Node, $"{Complements}{piece}/{piece.ToLowerInvariant()}_{genre}_lv", level);
            if (made == null) continue;
            // Other code looks for "body_boy", whatever its level.
            var cut = made.Name.IndexOf("_lv", StringComparison.Ordinal);
            if (cut >= 0) made.Name = made.Name.Remove(cut, 5);
            if (house != "") Dress(made, Complements + piece, house, __existsHouseOfMagic, lid: null);
        }
        // In battles another one, full of energy, lies around the weapon.
        var energy = isPopupModel ? null : CreateAvatarComplement(body.Node, $"{Complements}Weapon/weapon_{genre}_lv", level);
        if (energy != null)
        {
            energy.Name = "weapon_fill";
            if (house != "") Dress(energy, Complements + "Weapon", house, __existsHouseOfMagic, lid: null);
            energy.Add<AvatarFillWeapon>();
        }
        var face = CreateAvatarComplement(body.Node, $"{Complements}Head/head_{genre}_", Number(head));
        if (face != null) Dress(face, Complements + "Head", "", static _ => "", face.FindChild("Model")!.Add<CharacterEyeLid>());
        CreateAvatarComplement(body.Node, $"{Complements}Overhead/overhead_{genre}_", Number(overhead));

        var actions = ActionsDataLoader.Find($"Scene/Avatar/ActionsData/CharacterActionsData_{genre}_{house}");
        if (actions == null) return;
        foreach (var controller in avatar!.GetAll<AEEventsController>())
        {
            controller.SetActionsDataRelated(actions);
            controller.SetMagicHouseActionsDataRelated(actions, house);
        }
        avatar.Get<AEDecorationsController>()!.CreateDecorationsFromActionsData();
    }

    public static SceneObject? CreateAvatarComplement(Node parent, string path, int level)
    {
        var template = FindComplement(path, level) is { } found ? World.Current.Assets.Load<ObjectTemplate>(found) : null;
        if (template == null) return null;
        var made = template.Create(parent);
        ZephraUtils.SetLayer(made, parent.Owner.Layer);
        return made;
    }

    /// <summary>A piece that a level lacks is that of the nearest lower one.</summary>
    private static string? FindComplement(string path, int level)
    {
        for (level = Math.Min(level, HighestPiece); level > 0; level--)
            if (World.Current.Assets.Folder.FileOf($"{path}{level:00}", ModelRecipe.FileEnding, ".xml") is not null) return $"{path}{level:00}";
        return null;
    }

    /// <summary>The first house that the name contains between underscores, or an empty text.</summary>
    public static string __existsHouseOfMagic(string name) =>
        MagicHouseManager.Instance.getMagicHouseNames().Append(AvatarManager.NO_HOUSE_NAME).FirstOrDefault(house => name.Contains($"_{house}_"), "");

    private static int Number(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : 1;

    private static TAvatarData Own => AvatarManager.Instance.AvatarData ?? new TAvatarData();
}
