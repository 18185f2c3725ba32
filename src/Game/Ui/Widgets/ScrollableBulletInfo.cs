using System.Globalization;
using Stonewake.Engine.Ui;

namespace Stonewake.Game.Ui.Widgets;

/// <summary>Pages beside each other, as wide as the view, with a bullet for each. They are dragged, flicked, or chosen by their bullets.</summary>
public sealed class ScrollableBulletInfo : Component
{
    /// <summary>Units a second from which a drag is a flick, and the share of the way that is left after a second.</summary>
    private const float Flick = 600, Rest = 0.00001f;

    [Part("Scroll")] private ScrollView? scroll = null;
    [Part("Bullets", Optional = true)] private SceneObject? bullets = null;
    [Part("ActiveBullet", Optional = true)] private SceneObject? marker = null;
    [Part("Page", Optional = true)] private TextView? number = null;

    private int dragBegan = -1;
    private (int, int) told;

    public Action? onSlideChanged { get; set; }
    public int CurrentPage { get; private set; }
    public int NumPages => Content.Exists() ? Content.Children.Count : 0;

    private RectNode? Content => scroll.Exists() ? scroll.Content : null;

    /// <param name="snap">Moves there; otherwise only the bullets follow.</param>
    public void setSlide(int slide, bool snap)
    {
        if (slide < 0 || slide >= NumPages) return;
        if (snap) dragBegan = -1;
        if (slide == CurrentPage) return;
        CurrentPage = slide;
        onSlideChanged?.Invoke();
    }

    public void createBullets(int count, string templatePath)
    {
        Fill(bullets, count, templatePath);
        Listen();
    }

    public void createSlides(IReadOnlyList<Texture?> pictures, string templatePath)
    {
        if (!Content.Exists(out var pages)) return;
        Fill(pages.Owner, pictures.Count, templatePath);
        for (var i = 0; i < pages.Children.Count; i++)
            if (pages.Children[i].Owner.GetBelow<TextureView>().Exists(out var view)) view.Texture = pictures[i];
    }

    protected override void OnFirstFrame() => Listen();

    protected override void OnLateFrame()
    {
        if (scroll == null || NumPages == 0) return;
        var (at, last) = (scroll.NormalisedPosition.X, Math.Max(1, NumPages - 1));
        if (scroll.IsDragged)
        {
            if (dragBegan < 0) dragBegan = CurrentPage;
            setSlide((int)MathF.Round(at * last), snap: false);
        }
        else
        {
            if (dragBegan >= 0) setSlide(MathF.Abs(scroll.Velocity.X) > Flick ? Math.Clamp(dragBegan - MathF.Sign(scroll.Velocity.X), 0, NumPages - 1) : CurrentPage, snap: true);
            var target = CurrentPage / (float)last;
            if (at != target) scroll.NormalisedPosition = new Vector2(MathF.Abs(at - target) < 0.001f ? target : float.Lerp(target, at, MathF.Pow(Rest, World.Current.Clock.RealDelta)), 1);
        }
        Mark();
    }

    private void Mark()
    {
        if (marker.Exists() && bullets.Exists() && CurrentPage < bullets.Node.Children.Count) marker.Node.Position = bullets.Node.Children[CurrentPage].Position;
        if (told == (CurrentPage, NumPages)) return;
        told = (CurrentPage, NumPages);
        if (number.Exists()) number.Text = TranslationsManager.Instance.get("TID_NUM_PAGE", (CurrentPage + 1).ToString(CultureInfo.InvariantCulture), NumPages.ToString(CultureInfo.InvariantCulture));
    }

    private void Listen()
    {
        if (bullets == null) return;
        for (var i = 0; i < bullets.Node.Children.Count; i++)
        {
            var page = i;
            if (!bullets.Node.Children[i].Owner.Get<PushButton>().Exists(out var button)) continue;
            button.RemoveListeners();
            button.Clicked += () => setSlide(page, snap: true);
        }
    }

    private static void Fill(SceneObject? parent, int count, string templatePath)
    {
        if (parent == null || !World.Current.Assets.Load<ObjectTemplate>(templatePath).Exists(out var template)) return;
        foreach (var old in parent.Node.Children.ToArray()) old.Owner.DestroyNow();
        for (var i = 0; i < count; i++) template.Create(parent.Node);
    }
}
