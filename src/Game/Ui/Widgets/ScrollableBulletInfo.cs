using System.Globalization;
using Stonewake.Engine.Input;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Pages beside each other, as wide as the view, with a bullet for each. They are dragged, swiped, or chosen by their bullets.</summary>
public sealed class ScrollableBulletInfo : Component
{
    private const string bulletName = "BulletAnchorButton", slideName = "Slide";

    /// <summary>Lengths of the whole way in a second, and seconds that a swipe may last.</summary>
    private const float SnapSpeed = 3, LongestSwipe = 0.3f;

    /// <summary>How much further up or down than sideways a swipe may go: half of the way between right and up.</summary>
    private const float Steepest = 2.4142f;

    [Part("Scroll")] private SceneObject mGOScroll = null!;
    [Part("Page")] private SceneObject? mGOPage = null;
    [Part("Bullets")] private SceneObject? mGOBullets = null;
    [Part("ActiveBullet")] private SceneObject? mGOActiveBullet = null;
    [Part("Content")] private SceneObject? mGOContent = null;

    private int pageBeforeDrag;

    public Action? onSlideChanged { get; set; }
    public int CurrentPage { get; private set; }
    public int NumPages { get; private set; }
    public SceneObject? Bullets { get => mGOBullets; set => mGOBullets = value; }
    public SceneObject? Content { get => mGOContent; set => mGOContent = value; }

    private ScrollEvents? Events => mGOScroll.Get<ScrollView>() != null ? mGOScroll.GetOrAdd<ScrollEvents>() : null;

    /// <summary>For a widget that is put together by code, before it starts.</summary>
    public void SetUp(SceneObject scroll, SceneObject? page, SceneObject? bullets, SceneObject? activeBullet, SceneObject? content) =>
        (mGOScroll, mGOPage, mGOBullets, mGOActiveBullet, mGOContent) = (scroll, page, bullets, activeBullet, content);

    /// <param name="snap">The view goes there; otherwise only the bullets follow.</param>
    public void setSlide(int slide, bool snap)
    {
        if (slide >= 0 && slide < (mGOBullets.Exists() ? mGOBullets.Node.Children.Count : NumPages))
        {
            CurrentPage = slide;
            onSlideChanged?.Invoke();
        }
        UIUtils.setText(mGOPage,
            TranslationsManager.Instance.get("TID_NUM_PAGE", (CurrentPage + 1).ToString(CultureInfo.InvariantCulture),
                NumPages.ToString(CultureInfo.InvariantCulture)));
        if (snap && NumPages > 1 && Events.Exists(out var events)) events.TargetHorizontalPosition = slide / (NumPages - 1f);
    }

    public void createBullets(int count, string templatePath)
    {
        foreach (var bullet in Fill(mGOBullets, count, templatePath, bulletName))
        {
            if (bullet.FindBelow("BulletOn").Exists(out var on)) on.SetActive(false);
            if (bullet.FindBelow("BulletOff").Exists(out var off)) off.SetActive(true);
        }
        Listen();
    }

    public void createSlides(IReadOnlyList<Texture?> textures, string templatePath)
    {
        if (mGOContent == null) return;
        var slides = Fill(mGOContent, textures.Count, templatePath, slideName);
        for (var i = 0; i < slides.Count; i++)
            if (slides[i].GetBelow<TextureView>().Exists(out var view)) view.Texture = textures[i];
        NumPages = textures.Count;
        foreach (var part in new[] { mGOBullets, mGOActiveBullet })
            if (part.Exists()) part.SetActive(NumPages > 1);
        if (NumPages > 1) setSlide(0, true);
    }

    protected override void OnFirstFrame()
    {
        if (Events.Exists(out var events))
        {
            events.configure(SnapSpeed, _ => pageBeforeDrag = CurrentPage, _ => setSlide(Nearest, false), EndDrag);
            // The wheel turns whole pages.
            mGOScroll.Get<ScrollView>()!.WheelStep = 0;
            events.Turned = pointer => Turn(CurrentPage - MathF.Sign(pointer.Wheel.X + pointer.Wheel.Y));
        }
        Listen();
        NumPages = mGOContent.Exists() ? mGOContent.Node.Children.Count(static child => child.Owner.Name.StartsWith(slideName, StringComparison.Ordinal)) : 0;
        if (NumPages > 1) setSlide(CurrentPage, true);
    }

    /// <summary>The row of bullets may change its place at any time.</summary>
    protected override void OnLateFrame()
    {
        if (mGOActiveBullet.Exists() && mGOBullets.Exists() && CurrentPage < mGOBullets.Node.Children.Count)
            mGOActiveBullet.Node.Position = mGOBullets.Node.Children[CurrentPage].Position;
    }

    private int Nearest => NumPages < 2 ? 0 : (int)MathF.Round(mGOScroll.Get<ScrollView>()!.NormalisedPosition.X * (NumPages - 1));

    /// <summary>A swipe goes on by one page however short its way is.</summary>
    private void EndDrag(PointerEvent pointer)
    {
        var way = pointer.Position - pointer.PressPosition;
        var isSwipe = InputState.Current.HeldFor <= LongestSwipe && MathF.Abs(way.Y) < Steepest * MathF.Abs(way.X);
        Turn(isSwipe ? pageBeforeDrag - MathF.Sign(way.X) : Nearest);
    }

    private void Turn(int page) => setSlide(Math.Clamp(page, 0, Math.Max(0, NumPages - 1)), true);

    private void Listen()
    {
        if (mGOBullets == null) return;
        var page = 0;
        foreach (var bullet in mGOBullets.Node.Children)
        {
            if (!bullet.Owner.Name.StartsWith(bulletName, StringComparison.Ordinal) || !bullet.Owner.Get<PushButton>().Exists(out var button)) continue;
            var number = page++;
            button.RemoveListeners();
            button.Clicked += () => setSlide(number, true);
        }
    }

    private static List<SceneObject> Fill(SceneObject? parent, int count, string templatePath, string name)
    {
        var made = new List<SceneObject>();
        if (parent == null) return made;
        parent.Node.DestroyChildren();
        if (!World.Current.Assets.Load<ObjectTemplate>(templatePath).Exists(out var template)) return made;
        for (var i = 0; i < count; i++)
        {
            made.Add(template.Create(parent.Node));
            made[i].Name = name + i.ToString(CultureInfo.InvariantCulture);
        }
        return made;
    }
}
