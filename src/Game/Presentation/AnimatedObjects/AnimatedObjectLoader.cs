namespace Stonewake.Game.Presentation.AnimatedObjects;

/// <summary>Makes the things that hold rewards.</summary>
public static class AnimatedObjectLoader
{
    public enum eType
    {
        E_GATCHA_PACK_LEVEL_1, E_GATCHA_PACK_LEVEL_2, E_GATCHA_PACK_LEVEL_3, E_GATCHA_CREATURE_LEVEL_1,
        E_GATCHA_CREATURE_LEVEL_2, E_GATCHA_CREATURE_LEVEL_3, E_GAME_CHEST_LEVEL_1
    }

    private const string Chest = "animated_object_0000";

    /// <summary>For the summoning screens.</summary>
    public static SceneObject? load4UI(eType type) => Make(type switch
    {
        eType.E_GATCHA_PACK_LEVEL_1 => "animated_object_0004",
        eType.E_GATCHA_PACK_LEVEL_2 => "animated_object_0005",
        eType.E_GATCHA_PACK_LEVEL_3 => "animated_object_0006",
        eType.E_GATCHA_CREATURE_LEVEL_1 or eType.E_GATCHA_CREATURE_LEVEL_2 or eType.E_GATCHA_CREATURE_LEVEL_3 => "animated_object_0003",
        _ => ""
    });

    public static SceneObject? load4Scene(eType type) => Make(type == eType.E_GAME_CHEST_LEVEL_1 ? Chest : "");
    public static SceneObject? load4Scene(string name) => name == "chest" ? load4Scene(eType.E_GAME_CHEST_LEVEL_1) : null;

    private static SceneObject? Make(string sku)
    {
        var template = World.Current.Assets.Load<ObjectTemplate>("Scene/AnimatedObject");
        if (template == null) return null;
        var holder = template.Create();
        holder.Get<AnimatedObject>()!.create(sku);
        return holder;
    }
}
