/*
 * Holds the texts by which timeline data, actions, effects, shaders and folders are found, grouped
 * in nested classes without any logic. The text is what counts, not the name of the constant: data
 * written with the old text is no longer found once a value changes. Being constants, the values
 * are compiled into whatever uses them, so every assembly that does must be rebuilt after a
 * change. Several texts also occur as literals in the classes for characters, and those do not
 * follow a change made here.
 */
namespace Stonewake.Game.Presentation;

/// <summary>The fixed names in the data of action timelines. Player, effects and editor use the same ones.</summary>
public static class Constants
{
    public static class JSON
    {
        /// <summary>
        /// An object without keys, which is still valid JSON; an empty text would not be.
        /// </summary>
        public const string EMPTY = "{}";

        public static class Keys
        {
            /// <summary>
            /// Keys are matched letter by letter, and some differ from their constants: BLEND_TIME
            /// is "BlendingTime", INITIAL_OFFSET is "InitOffset" and STAY_IN_PLACE is
            /// "StayOnPlace". Search data for the text, not for the constant.
            /// </summary>
            public const string BLEND_TIME = "BlendingTime";
            public const string INITIAL_OFFSET = "InitOffset";
            public const string CURVE_INDEX = "CurveIndex";
            public const string SCALE = "Scale";
            public const string ANIM_SPEED = "AnimSpeed";
            /// <summary>
            /// Several choices come as a pair, the second key being the first with "Separator"
            /// added, as in "AnimSelected" and "AnimSelectedSeparator". Rename both together.
            /// "SceneEffectSelected" has no such partner here.
            /// </summary>
            public const string ANIM_SELECTED = "AnimSelected";
            public const string ANIM_SELECTED_SEPARATOR = "AnimSelectedSeparator";
            public const string FOV = "FOV";
            public const string IS_MODEL_AROUND = "IsModelAround";
            public const string IS_MODEL_ATTACHED = "IsModelAttached";
            public const string CAMERA_INIT_POS = "CameraInitPos";
            public const string CAMERA_SELECTED = "CameraSelected";
            public const string CAMERA_SELECTED_SEPARATOR = "CameraSelectedSeparator";
            /// <summary>
            /// The offset's start and end each have a position and a rotation under keys of their
            /// own, and the start time is a fifth key. Adding a part to one end calls for its twin
            /// at the other.
            /// </summary>
            public const string CAMERA_OFFSET_INIT_POS = "CameraOffsetTransformInitPos";
            public const string CAMERA_OFFSET_INIT_ROT = "CameraOffsetTransformInitRot";
            public const string CAMERA_OFFSET_END_POS = "CameraOffsetTransformEndPos";
            public const string CAMERA_OFFSET_END_ROT = "CameraOffsetTransformEndRot";
            public const string CAMERA_OFFSET_START_TIME = "CameraOffsetTransformStartTime";
            public const string CAMERA_LOOK_AT = "CameraLookAt";
            public const string CAMERA_PREFAB_PATH = "CameraPrefabPath";
            public const string DAMAGE_PERCENTAGE = "DamagePercentage";
            public const string COLLATERAL_EFFECT_PROB = "CollateralEffectProb";
            public const string ALL_TARGETS = "AllTargets";
            public const string HIT_ONLY_INGREDIENTS = "HitOnlyIngredients";
            public const string HIT_TRIGGER_VISUAL_DAMAGE = "HitTriggerVisualDamage";
            public const string PARTICLE_ROTATION = "ParticleRotation";
            public const string PARTICLE_OFFSET = "ParticleOffset";
            public const string PARTICLE_SCALE = "ParticleScale";
            public const string PARTICLE_SELECTED = "ParticleSelected";
            public const string PARTICLE_SELECTED_SEPARATOR = "ParticleSelectedSeparator";
            public const string PARTICLE_PATH = "ParticlePath";
            public const string PARTICLE_FROM_MODEL = "ParticleFromModel";
            public const string SELECTED_BONE = "SelectedBone";
            public const string OVERLAY = "Overlay";
            public const string SHURIKEN = "Shuriken";
            public const string FREE_TRANSFORM = "FreeTransform";
            /// <summary>
            /// The text has the plural "Bones" although the constant has the singular.
            /// IS_BONES_ORIGIN is a different key, "IsBonesOrigin".
            /// </summary>
            public const string IS_BONE_ATTACHED = "IsBonesAttached";
            public const string IGNORE_PARENT_SCALE = "IgnoreParentScale";
            public const string IGNORE_PARENT_ROTATION = "IgnoreParentRotation";
            public const string PERMANENT = "Permanent";
            public const string STAY_IN_PLACE = "StayOnPlace";
            public const string ATTACK_ALL = "AttackAll";
            public const string ATTACK_ALL_ROTATE = "AttackAllRotate";
            public const string PROJECTILE_OFFSET = "ProjectileOffset";
            /// <summary>
            /// "ProjectileSelected" and "ProjectileBehaviourSelected" are two separate choices,
            /// each with its own separator key. Neither text is the beginning of the other, so a
            /// search by prefix keeps them apart.
            /// </summary>
            public const string PROJECTILE_SELECTED = "ProjectileSelected";
            public const string PROJECTILE_SELECTED_SEPARATOR = "ProjectileSelectedSeparator";
            public const string PROJECTILE_BEHAVIOUR_SELECTED = "ProjectileBehaviourSelected";
            public const string PROJECTILE_BEHAVIOUR_SELECTED_SEPARATOR = "ProjectileBehaviourSelectedSeparator";
            public const string IS_BONES_ORIGIN = "IsBonesOrigin";
            public const string IS_ROTATE_LOOK_AT = "IsRotateLookAt";
            /// <summary>
            /// Not to be mixed up with "ProjectilePrefabPath" below: the two are separate keys and
            /// data may hold both.
            /// </summary>
            public const string PROJECTILE_PATH = "ProjectilePath";
            public const string PROJECTILE_FROM_MODEL = "ProjectileFromModel";
            public const string PROJECTILE_PREFAB_PATH = "ProjectilePrefabPath";
            public const string REPEATS = "Repeats";
            public const string REPEAT_L_POS = "RepeatLPos";
            public const string REPEAT_R_POS = "RepeatRPos";
            public const string SCENE_EFFECT_PROBABILITY = "SceneEffectProbability";
            public const string SCENE_EFFECT_OBJECT = "SceneEffectObject";
            public const string SCENE_EFFECT_SELECTED = "SceneEffectSelected";
            public const string SCENE_EFFECT_OBJECT_CAN_REPEAT = "SceneEffectObjectCanRepeat";
            /// <summary>
            /// This and the next key are two entries, not one entry and its negation. Data can hold
            /// both or neither, so a reader has to settle each case itself.
            /// </summary>
            public const string SCENE_EFFECT_OBJECT_DESTROY_PARTICLES_AT_START = "SceneEffectObjectDestroyParticlesAtStart";
            public const string SCENE_EFFECT_OBJECT_DO_NOT_DESTROY_PARTICLES = "SceneEffectObjectDoNotDestroyParticles";
            public const string SCENE_EFFECT_ACTION_TO_PLAY = "SceneEffectActionToPlay";
            public const string SOUND_SELECTED = "SoundSelected";
            public const string SOUND_SELECTED_SEPARATOR = "SoundSelectedSeparator";
            /// <summary>
            /// Common and non-common are likewise two independent keys; the absence of one does not
            /// say that the other is set.
            /// </summary>
            public const string SOUND_PLAY_AS_COMMON = "PlayAsCommonSound";
            public const string SOUND_PLAY_AS_NON_COMMON = "PlayAsNonCommonSound";
            public const string SOUND_FROM_MODEL = "SoundFromModel";
            public const string TRAIL_INIT_POINT = "TrailInitPoint";
            public const string TRAIL_END_POINT = "TrailEndPoint";
            public const string TRAIL_SELECTED = "TrailSelected";
            public const string TRAIL_SELECTED_SEPARATOR = "TrailSelectedSeparator";
            public const string TRAIL_PATH = "TrailPath";
            public const string TRAIL_FROM_MODEL = "TrailFromModel";
            public const string TRANSFORM_DEST = "TransformDest";
            public const string POSITION_TO = "PositionTo";
            public const string ROTATE_TO = "RotateTo";
            public const string AVERAGE_TARGETS_DESTINY = "AverageTargetsDestiny";
            /// <summary>
            /// Decoration keys contain spaces, unlike those above. Each "Param ..." key has a plain
            /// counterpart: "Param Scale Min" belongs to "Scale Min", and "Param Scale" to the
            /// "Scale" of SCALE near the top. Keep the part after "Param " the same in both.
            /// </summary>
            public const string DECORATION_PARAM_SCALE = "Param Scale";
            public const string DECORATION_PARAM_SCALE_MIN = "Param Scale Min";
            public const string DECORATION_PARAM_SCALE_ANIM = "Param Scale Anim";
            public const string DECORATION_PARAM_DURATION = "Param Duration";
            public const string DECORATION_PARAM_YAW = "Param Yaw";
            public const string DECORATION_PARAM_PITCH = "Param Pitch";
            public const string DECORATION_PARAM_MIRROR = "Param Mirror";
            public const string DECORATION_PARAM_ALPHA_MIN = "Param Alpha Min";
            public const string DECORATION_PARAM_ALPHA_ANIM = "Param Alpha Anim";
            public const string DECORATION_PARAM_RADIUS = "Param Radius";
            public const string DECORATION_PARAM_ROTATION = "Param Rotation";
            public const string SCALE_MIN = "Scale Min";
            public const string SCALE_ANIM = "Scale Anim";
            public const string ALPHA_MIN = "Alpha Min";
            public const string ALPHA_ANIM = "Alpha Anim";
            public const string RADIUS = "Radius";
            public const string ROTATION = "Rotation";
            /// <summary>
            /// This key and the two flips have no "Param" counterpart.
            /// </summary>
            public const string PIVOT_POSITION = "Pivot Position";
            public const string DURATION = "Duration";
            public const string YAW = "Yaw";
            public const string PITCH = "Pitch";
            public const string MIRROR = "Mirror";
            public const string FLIP_X = "FlipX";
            public const string FLIP_Y = "FlipY";
        }

        public static class Values
        {
            /// <summary>
            /// Numbers are kept as text with a point, so they must be parsed and written with the
            /// invariant culture; under one with a decimal comma "1.0" may be misread or refused.
            /// The whole numbers below have no point because int.Parse refuses "1.0" by default.
            /// </summary>
            public const string FLOAT_ONE = "1.0";
            public const string FLOAT_ZERO = "0.0";
            public const string INT_ONE = "1";
            public const string INT_ZERO = "0";
            /// <summary>
            /// Lower case, as JSON writes it. bool.ToString() gives "True", which is not equal to
            /// this in an ordinal comparison, whereas bool.Parse accepts both.
            /// </summary>
            public const string TRUE = "true";
            public const string FALSE = "false";
            /// <summary>
            /// Three numbers split by commas without spaces. A decimal comma would turn three parts
            /// into six, so vectors must be written with the invariant culture as well.
            /// </summary>
            public const string VECTOR3_ZERO = "0.0,0.0,0.0";

            /// <summary>How rigs stand that nobody has turned.</summary>
            public const string VECTOR3_CAMERA_DEFAULT_ROTATION = "0.0,270.0,0.0";
            /// <summary>
            /// The one look-at value without "At" in front; the other three have it, so a test for
            /// that prefix would miss this one.
            /// </summary>
            public const string LOOK_AT_ANIM = "Anim";
            public const string LOOK_AT_SELF = "AtSelf";
            public const string LOOK_AT_TARGET = "AtTarget";
            public const string LOOK_AT_AVERAGE = "AtAverageTargets";
            public const string UNKNOWN = "UNKNOWN";
            public const string INIT_POS = "InitPos";
            public const string TARGET = "Target";
            /// <summary>
            /// The average is spelled "TargetAverage" here but "AtAverageTargets" for looking at
            /// it. The two cannot stand in for each other.
            /// </summary>
            public const string TARGET_AVERAGE = "TargetAverage";
            public const string NOTHING = "Nothing";
            public const string ORIGIN = "Origin";
        }
    }

    public static class Actions
    {
        /// <summary>
        /// CreatureBehaviourEel spells this name and that of the attack out itself and builds
        /// others by adding endings such as "_HULK". A change here has to be made there too.
        /// </summary>
        public const string IDLE = "ACTION_IDLE";
        public const string ATTACK = "ACTION_ATTACK";
        public const string CAST = "ACTION_CAST";
        public const string HIT = "ACTION_HIT";
        /// <summary>
        /// Neither begins with "ACTION_" nor is free of spaces, so it cannot be equal to one of the
        /// other names here.
        /// </summary>
        public const string UNASSIGNED = "UNASSIGNED ACTION";
        /// <summary>
        /// Begins with the whole text of ATTACK. Compare complete names, since a prefix test for
        /// "ACTION_ATTACK" would also accept this one; in the same way "ACTION_RECEIVE_HIT" ends
        /// like "ACTION_HIT".
        /// </summary>
        public const string ATTACK_ALL = "ACTION_ATTACK_ALL";
        public const string DIE = "ACTION_DIE";
        public const string FUNNY_IDLE = "ACTION_FUNNY_IDLE";
        public const string RECEIVE_HIT = "ACTION_RECEIVE_HIT";
        public const string SHOW_UP = "ACTION_SHOW_UP";
        public const string VICTORY = "ACTION_VICTORY";
    }

    public static class TimeLine
    {
        /// <summary>
        /// The default below is 16 times this: 0.00625 * 16 = 0.1. Keep the default at or above the
        /// minimum when changing either.
        /// </summary>
        public const float TRACK_MIN_DURATION_TIME = 0.00625f;
        public const float TRACK_DEFAULT_DURATION_TIME = 0.1f;
        /// <summary>
        /// Names for setting and removing differ in one word: "CREATURE_SET_FROST" is undone by
        /// "CREATURE_REMOVE_FROST". The evil look has no removing name in this list.
        /// </summary>
        public const string EFFECT_NAME_FROST = "CREATURE_SET_FROST";
        public const string EFFECT_NAME_REMOVE_FROST = "CREATURE_REMOVE_FROST";
        public const string EFFECT_NAME_STONE = "CREATURE_SET_STONE";
        public const string EFFECT_NAME_REMOVE_STONE = "CREATURE_REMOVE_STONE";
        public const string EFFECT_NAME_EVIL = "CREATURE_SET_EVIL_LOOK";
        public const string EFFECT_NAME_FRESNEL = "CREATURE_SET_FRESNEL_ON";
        /// <summary>
        /// The ending "_ON" stays even when the effect is removed, so "_SET_" or "_REMOVE_" tells
        /// the direction, not the ending.
        /// </summary>
        public const string EFFECT_NAME_REMOVE_FRESNEL = "CREATURE_REMOVE_FRESNEL_ON";
        public const string EFFECT_NAME_INVISIBLE = "CREATURE_SET_INVISIBLE_ON";
        public const string EFFECT_NAME_REMOVE_INVISIBLE = "CREATURE_REMOVE_INVISIBLE_ON";
        /// <summary>
        /// The three scene effects below begin with this and the creature effects above do not, so
        /// a prefix test tells the two groups apart. A new scene effect has to keep the prefix.
        /// </summary>
        public const string SCENE_EFFECT_PREFIX = "SCENE_";
        public const string EFFECT_NAME_SCENE_INTERACTION = "SCENE_INTERACTION";
        public const string EFFECT_NAME_SCENE_SHADOWS_ENABLE = "SCENE_SHADOWS_ENABLE";
        public const string EFFECT_NAME_SCENE_SHADOWS_DISABLE = "SCENE_SHADOWS_DISABLE";

        public static class Effects
        {
            /// <summary>
            /// All names in this class begin with Identifiers.EFFECT, "AEEffect". A new one should
            /// do so too, or whatever looks for that beginning will pass it by.
            /// </summary>
            public const string ANIMATION = "AEEffectAnimation";
            public const string SOUND = "AEEffectSound";
            public const string SCENE = "AEEffectScene";
            public const string PARTICLE = "AEEffectParticle";
            /// <summary>
            /// Begins with the whole text of PARTICLE, so the two must be told apart by complete
            /// names.
            /// </summary>
            public const string PARTICLE_2D = "AEEffectParticle2D";
            public const string PROJECTILE = "AEEffectProjectile";
            public const string TRAIL = "AEEffectTrail";
            public const string CAMERA = "AEEffectCamera";
            public const string HIT = "AEEffectHit";
            public const string TRANSFORM = "AEEffectTransform";
            public const string REPEATER = "AEEffectRepeater";
        }

        public static class ProjectileBehaviours
        {
            public const string ANIM = "AEProjectileBehaviourAnim";
            public const string LINEAR = "AEProjectileBehaviourLinear";
        }
    }

    public static class Identifiers
    {
        public const string CLONE = "(Clone)";
        public const string DECORATION_BEHAVIOUR = "DecorationBehaviour";
        public const string EFFECT = "AEEffect";
        /// <summary>
        /// The same text as TimeLine.Effects.REPEATER, written a second time. Change both or
        /// neither.
        /// </summary>
        public const string EFFECT_REPEATER = "AEEffectRepeater";
        /// <summary>
        /// CharacterHelper looks for the child "Model" with a literal of its own. "ModelShadows"
        /// begins with this text, so a search by prefix would find both.
        /// </summary>
        public const string MODEL = "Model";
        public const string MODEL_SHADOWS = "ModelShadows";
        public const string PARTICLE = "Particle";
        public const string ARENA = "Arena";
        public const string UNCHARTED_OBJECTS = "UnchartedObjects";
        public const string AE_SKELETON = "AESkeleton";
    }

    public static class Shaders
    {
        public static class Keywords
        {
            public const string BLEND_TEXTURES = "STONEWAKE_BLEND_TEXTURES";
            public const string OLD_FRESNEL = "STONEWAKE_OLD_FRESNEL";
        }

        public static class Properties
        {
            /// <summary>
            /// Has no leading underscore, unlike every other text in this class, and so cannot
            /// clash with one of them.
            /// </summary>
            public const string ALL = "ALL";
            /// <summary>
            /// CharacterGhostController reads and restores the same property by a literal, so both
            /// places must agree.
            /// </summary>
            public const string COLOR = "_Color";
            public const string BLEND_DIFFUSE = "_BlendDiffuseTex";
            public const string BLEND_NORMAL = "_BlendNormalTex";
            public const string BLEND_INFO = "_BlendInfo";
            public const string BLEND_COLOR = "_BlendColor";
            public const string FRESNEL_SCALE = "_FresnelScale";
            public const string FRESNEL_POW = "_FresnelPow";
            public const string FRESNEL_COLOR = "_FresnelColor";
            public const string FRESNEL_USING_OLD = "_UsingOldFresnel";
            public const string EMMISSIVE_VALUE = "_EmissiveVal";
            public const string EMMISSIVE_BEHAVIOUR = "_EmissiveBehaviour";
            public const string LIGHT_SHADE_VALUE = "_LightShadeVal";
            public const string LIGHT_SHADE_BEHAVIOUR = "_LightShadeBehaviour";
        }
    }

    public static class Layer
    {
        /// <summary>
        /// The plural, unlike the object name "Model" in Identifiers. CharacterHelper puts model
        /// bodies on this layer through a literal.
        /// </summary>
        public const string MODELS = "Models";
    }

    public static class Scenes
    {
        public const string ACTIONS_EDITOR = "ActionsEditor";
        public const string MAIN = "Main";
    }

    /// <summary>
    /// Within Constants the bare name Path means this class and hides System.IO.Path, which has to
    /// be written in full there.
    /// </summary>
    public static class Path
    {
        public const string AVATAR_RESOURCES_PATH = "Scene/Avatar";
        /// <summary>
        /// Ends with a slash while AVATAR_RESOURCES_PATH does not. "Scene/Avatar" + "/ActionsData"
        /// fits together, but a subfolder added to this path would give two slashes in a row.
        /// </summary>
        public const string BACKGROUNDS_RESOURCES_PATH = "Scene/Backgrounds/";
        public const string COMMON_SPELLS_AUDIO_RESOURCES_PATH = "Audio/Sounds/spells";
        /// <summary>
        /// Each look has a diffuse and a normal texture in the same folder, named alike up to the
        /// last word. Paths carry no file ending.
        /// </summary>
        public const string TEXTURE_DIFFUSE_ICE = "Scene/CreatureEffects/Textures/ice_diffuse";
        public const string TEXTURE_NORMAL_ICE = "Scene/CreatureEffects/Textures/ice_normal";
        public const string TEXTURE_DIFFUSE_STONE = "Scene/CreatureEffects/Textures/stone_diffuse";
        public const string TEXTURE_NORMAL_STONE = "Scene/CreatureEffects/Textures/stone_normal";
        public const string TEXTURE_DIFFUSE_EVIL = "Scene/CreatureEffects/Textures/evil_diffuse";
        public const string TEXTURE_NORMAL_EVIL = "Scene/CreatureEffects/Textures/evil_normal";
        public const string ACTIONS_DATA_SUBFOLDER = "/ActionsData";
        /// <summary>
        /// Has a slash at both ends, so a file name can follow directly; after the other two
        /// subfolders a slash is needed first.
        /// </summary>
        public const string OBJECTS_SUBFOLDER = "/Objects/";
        public const string AUDIO_SUBFOLDER = "/Audio";
    }
}
