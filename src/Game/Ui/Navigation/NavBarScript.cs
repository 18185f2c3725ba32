namespace Stonewake.Game.Ui.Navigation;

/// <summary>The bar above a page of the web: a way back and a way out, each shown once it leads somewhere.</summary>
public sealed class NavBarScript : Component
{
    /// <summary>In units of the interface.</summary>
    [TemplateField] public int height { get; set; } = 45;

    public void SetBackListener(Action action) => Listen("Back", action);
    public void SetExitListener(Action action) => Listen("Exit", action);

    public void SetMargins(int left, int top, int right, int bottom) =>
        (RectNode.OffsetMin, RectNode.OffsetMax) = (new Vector2(left, -bottom - 1), new Vector2(-right, top));

    protected override void OnFirstFrame() => SetMargins(0, 0, 0, height);

    private void Listen(string name, Action action)
    {
        if (!Owner.FindChild(name).Exists(out var child) || !UIUtils.setButtonCallback(child, action)) return;
        child.SetActive(true);
    }
}
