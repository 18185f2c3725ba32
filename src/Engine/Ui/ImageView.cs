using System.Numerics;
using Stonewake.Engine.Graphics;
using Stonewake.Engine.Objects;

namespace Stonewake.Engine.Ui;

public enum ImageMode
{
    /// <summary>As large as the element; the border of a frame keeps its size.</summary>
    Stretched,
    /// <summary>As large as fits into the element without changing its shape.</summary>
    Fitted,
    Tiled,
}

/// <summary>The side from which a partly filled picture begins. Radial begins at the top and runs clockwise.</summary>
public enum FillFrom { Left, Right, Bottom, Top, Radial }

/// <summary>Shows a sprite.</summary>
public class ImageView : Graphic
{
    private Sprite? sprite;
    private ImageMode mode;
    private FillFrom fillFrom;
    private float fillAmount = 1;
    private bool glows;

    [TemplateField]
    public Sprite? Sprite { get => sprite; set => Set(ref sprite, value); }

    [TemplateField]
    public ImageMode Mode { get => mode; set => Set(ref mode, value); }

    [TemplateField]
    public FillFrom FillFrom { get => fillFrom; set => Set(ref fillFrom, value); }

    /// <summary>The part that is shown, from 0 to 1.</summary>
    [TemplateField]
    public float FillAmount { get => fillAmount; set => Set(ref fillAmount, Math.Clamp(value, 0, 1)); }

    /// <summary>Adds its light to what is behind it.</summary>
    [TemplateField]
    public bool Glows { get => glows; set => Set(ref glows, value); }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Changed();
    }
}

/// <summary>Shows a texture: a loaded one, a picture in memory, or what a camera has drawn.</summary>
public class TextureView : Graphic
{
    private Texture? texture;
    private Rect window = new(0, 0, 1, 1);

    [TemplateField]
    public Texture? Texture
    {
        get => texture;
        set
        {
            if (ReferenceEquals(texture, value)) return;
            texture = value;
            Changed();
        }
    }

    /// <summary>The part of the texture that fills the element, from 0 to 1 with the origin at the bottom left.</summary>
    [TemplateField]
    public Rect Window
    {
        get => window;
        set
        {
            window = value;
            Changed();
        }
    }

    /// <summary>Gives the element the size of its texture.</summary>
    public void TakeOwnSize()
    {
        if (texture.Exists()) RectNode.SetSize(new Vector2(texture.Width, texture.Height) * window.Size);
    }
}
