using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>The rank of a creature as a row of stars. From the infinite ranks on a larger one in the middle says how far beyond it is.</summary>
public sealed class NewRank : Component
{
    public enum eMode
    {
        /// <summary>The row is as long as the rank.</summary>
        E_AS_LAYOUT,
        /// <summary>Missing stars keep their room.</summary>
        E_HIDE_STARS,
        E_SHOW_HOLES,
    }

    public const string Template = "UI/Prefabs/NewRank";

    private const string Icons = "UI/Assets/Icons/star-", Infinite = "UI/Assets/Lists/Creature Item/Rank circular/Star-rankupInfinite",
        InfiniteHeroic = "UI/Assets/Lists/Creature Item/Rank circular/Star-heroic-rankupInfinite";
    private const string Small = GlobalConstants.MENUS_SFX_FOLDER + "rank_up_small", Big = GlobalConstants.MENUS_SFX_FOLDER + "rank_up_big";
    private const float Pop = 0.3f, Pause = 0.5f, RaysTurn = 3;
    private const int Places = 5;

    [Part("Stars")] private RectNode row = null!;
    [Part("Star1")] private ImageView star1 = null!;
    [Part("Star2")] private ImageView star2 = null!;
    [Part("Star3")] private ImageView star3 = null!;
    [Part("Star4")] private ImageView star4 = null!;
    [Part("Star5")] private ImageView star5 = null!;
    [Part("InfiniteStar")] private ImageView mInfiniteRankUpStar = null!;
    [Part("InfiniteLevel")] private TextView mInfiniteRankUpLevel = null!;

    private readonly VisualFXManager mFXs = new();
    private int mStarsUsed, mHeroicStarsUsed;

    private bool IsInfinite => mStarsUsed >= RankManager.INFINITE_RANK_MIN;

    /// <summary>Makes the stars below a place; centred ones hang from its upper edge.</summary>
    public static NewRank LoadAndConfigure(eMode mode, SceneObject place, int rank, int heroicRank, bool centred, float scale)
    {
        var made = place.Node.Make<NewRank>(Template);
        if (centred)
        {
            (made.RectNode.AnchorMin, made.RectNode.AnchorMax) = (new Vector2(0.5f, 1), new Vector2(0.5f, 1));
            made.row.Pivot = new Vector2(0.5f, 0);
        }
        made.Node.LocalScale = new Vector3(scale);
        made.RectNode.AnchoredPosition = Vector2.Zero;
        made.configure(mode, rank, heroicRank);
        return made;
    }

    public static NewRank LoadAndConfigure(eMode mode, SceneObject place, CreatureData creature, bool centred, float scale) =>
        LoadAndConfigure(mode, place, creature.Rank, creature.HeroicRank, centred, scale);

    public void configure(eMode mode, CreatureData creature) => configure(mode, creature.Rank, creature.HeroicRank);

    public void configure(eMode mode, int rank, int heroicRank)
    {
        (mStarsUsed, mHeroicStarsUsed) = (rank, heroicRank);
        mInfiniteRankUpStar.Owner.SetActive(IsInfinite);
        star3.Owner.SetActive(!IsInfinite);
        for (var i = 0; i < Places; i++)
        {
            var star = StarAt(i);
            var (isFull, isLarge) = (i < Math.Max(rank, heroicRank), star == mInfiniteRankUpStar);
            star.Owner.SetActive(isFull || mode != eMode.E_AS_LAYOUT);
            star.Sprite = World.Current.Assets.Load<Sprite>(isLarge
                ? (i < heroicRank ? InfiniteHeroic : Infinite)
                : Icons + (i < heroicRank ? "purple-full" : isFull ? "yellow-full" : "hole"));
            star.Colour = Colour.White.WithAlpha(isFull || mode != eMode.E_HIDE_STARS ? 1 : 0);
        }
        if (IsInfinite) mInfiniteRankUpLevel.Text = (rank - RankManager.INFINITE_RANK_MIN + 1).ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>The stars come one after the other, the new one last and with rays behind it.</summary>
    /// <returns>Seconds until it has landed.</returns>
    public float animate(bool heroic)
    {
        mFXs.clear();
        var newest = (heroic ? mHeroicStarsUsed : mStarsUsed) - 1;
        if (newest < 0) return 0;
        var delay = newest * Pause;
        for (var i = 0; i < Math.Min(newest, Places); i++)
        {
            mFXs.addScale(StarAt(i).Owner, Pop, i * Pause, IEaseFunction.eType.E_LINEAL, false, false, Vector3.Zero, Vector3.One);
            Play(Small, i * Pause);
        }
        AddRays(StarAt(newest), delay);
        Land(StarAt(newest).Owner, delay);
        if (newest >= Places) Land(mInfiniteRankUpLevel.Owner, delay + Pause);
        // Each waits unseen for its turn.
        for (var i = 0; i <= Math.Min(newest, Places); i++) StarAt(i).Node.LocalScale = Vector3.Zero;
        return delay + Pop;
    }

    protected override void OnFrame() => mFXs.update();

    private ImageView StarAt(int index) => index switch
    {
        0 => star1,
        1 => star2,
        2 => IsInfinite ? star4 : star3,
        3 => IsInfinite ? star5 : star4,
        _ => IsInfinite ? mInfiniteRankUpStar : star5,
    };

    private void Land(SceneObject star, float delay)
    {
        mFXs.addScale(star, Pop, delay, IEaseFunction.eType.E_LINEAL, false, false, new Vector3(10), Vector3.One);
        mFXs.addAlpha(star, Pop, delay, IEaseFunction.eType.E_LINEAL, false, false, 0, 1);
        Play(Big, delay);
    }

    private void AddRays(ImageView star, float delay)
    {
        var rays = Node.Make("UI/Prefabs/Screens & Popups/RankUpAnimatedRays");
        rays.Node.SiblingIndex = 0;
        rays.Node.Position = star.Node.ToWorldPoint(new Vector3(star.RectNode.Rect.Center, 0));
        mFXs.addAlpha(rays, Pop, delay, IEaseFunction.eType.E_LINEAL, false, false, 0, 1);
        mFXs.addRotation(rays, RaysTurn, 0, IEaseFunction.eType.E_LINEAL, true, true, Vector3.Zero, new Vector3(0, 0, 360), false);
    }

    private static void Play(string sound, float delay) => GameAudioManager.SharedInstance.PlayUISound(sound, delay: delay);
}

/// <summary>The stars on a creature's card.</summary>
public sealed class RankCircular : Component
{
    [Part("NewRank")] private NewRank stars = null!;

    public static RankCircular Instantiate(Node parent) => parent.Make<RankCircular>("UI/Prefabs/Screens & Popups/RankCircular");

    public void setUp(int rank, int heroicRank) => stars.configure(NewRank.eMode.E_AS_LAYOUT, rank, heroicRank);
}
