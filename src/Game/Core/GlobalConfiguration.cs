using System.Runtime.CompilerServices;

namespace Stonewake.Game.Core;

/// <summary>The game's switches with the values they start with. Settings, tools and tests may change them.</summary>
public static class GlobalConfiguration
{
    // Interface
    public static bool TUTORIAL_ENABLED { get => Get(true); set => Set(value); }
    public static bool SHOW_MENU_TRANSITIONS { get => Get(true); set => Set(value); }
    public static bool SHOW_CITYBUILDING_NAVIGATION { get => Get(false); set => Set(value); }
    public static bool GAME_UI_ENABLED { get => Get(true); set => Set(value); }
    public static bool GENERATE_IN_BATTLE_TEXTS { get => Get(true); set => Set(value); }
    public static bool MKT_REMOVE_IN_BATTLE_FEEDBACK_TEXTS { get => Get(false); set => Set(value); }
    public static bool GCWhenClosingPopups { get => Get(false); set => Set(value); }
    public static bool DEBUG_ENABLED { get => Get(false); set => Set(value); }

    // Battle
    public static float SPEED_MULTIPLIER { get => Get(1f); set => Set(value); }
    public static bool PRE_LOADING_ENABLED { get => Get(true); set => Set(value); }
    public static bool GAME_PARTICLES_ENABLED { get => Get(true); set => Set(value); }
    public static bool USE_ASYNC_RESOURCE_LOADER { get => Get(true); set => Set(value); }
    public static bool PERFORMANCE_TEST { get => Get(true); set => Set(value); }

    // Picture quality
    public static int QUALITY_SETTINGS_LEVEL { get => Get(1); set => Set(value); }
    public static int QUALITY_ANIM_BONES { get => Get(2); set => Set(value); }
    public static bool QUALITY_HIGH_SHADOWS { get => Get(false); set => Set(value); }
    public static int SHADOW_TYPE { get => Get(0); set => Set(value); }
    public static int ANTIALIAS { get => Get(0); set => Set(value); }
    public static bool ANTIALIAS_ENABLED { get => Get(false); set => Set(value); }
    public static bool SCENE_OPTIMISER_ENABLED { get => Get(true); set => Set(value); }
    /// <summary>Always so while power is saved.</summary>
    public static bool FIXED_TO_30_FPS { get => POWER_SAVING_MODE || Get(false); set => Set(value); }
    public static bool SCREEN_FXS_ENABLED { get => Get(false); set => Set(value); }
    public static bool EXTRA_GEOMETRY_ENABLED { get => Get(false); set => Set(value); }
    public static bool POWER_SAVING_MODE { get => Get(false); set => Set(value); }
    public static float UPDATE_FRAME_RATE { get => Get(60f); set => Set(value); }
    public static int MINIMUM_PERFORMANCE_CONFIGURATION_FOR_PARTICLES_UI { get => Get(1); set => Set(value); }

    // Platform
    public static bool GAMECENTER_AVOID_AUTOLOGIN { get => Get(true); set => Set(value); }
    public static bool USES_AR_KIT { get => Get(true); set => Set(value); }

    private static readonly PerWorld<Dictionary<string, object>> changed = new(static () => []);

    private static T Get<T>(T atStart, [CallerMemberName] string name = "") => changed.Value.TryGetValue(name, out var value) ? (T)value : atStart;
    private static void Set<T>(T value, [CallerMemberName] string name = "") where T : notnull => changed.Value[name] = value;
}
