namespace Stonewake.Game.Ui.Lists;

public enum EScrollListElementState
{
    E_NORMAL,
    /// <summary>Selected.</summary>
    E_ACTIVE,
    E_DISABLED,
}

/// <summary>An element of a scroll box.</summary>
public abstract class IScrollBoxItem : Component
{
    private bool mEnabled = true;
    private EScrollListElementState mPrevState, mState;

    /// <summary>The sku or id under which its list knows it.</summary>
    public virtual string Id => Owner.Name;

    /// <summary>What the element stands for: itself, or the object that it shows while it is in view.</summary>
    public virtual SceneObject? getObject() => Owner;

    /// <summary>Taps on others are reported separately.</summary>
    public bool IsClickable => mState == EScrollListElementState.E_NORMAL;

    public virtual bool Enabled
    {
        get => mEnabled;
        set
        {
            mEnabled = value;
            if (value) __enable();
            else __disable();
        }
    }

    public virtual EScrollListElementState State
    {
        get => mState;
        set
        {
            (mPrevState, mState) = (mState, value);
            if (value == EScrollListElementState.E_NORMAL) __setNormal();
            else if (value == EScrollListElementState.E_ACTIVE) __setActive();
            else __setDisabled();
        }
    }

    public void setLastState() => State = mPrevState;
    public virtual void resetState() => State = EScrollListElementState.E_NORMAL;
    public virtual void RefreshData() { }

    /// <summary>Makes a fresh copy show what the source shows.</summary>
    public virtual void clone(SceneObject source) { }
    public virtual void translate() { }

    protected virtual void __enable() { }
    protected virtual void __disable() { }
    protected virtual void __setNormal() { }
    protected virtual void __setActive() { }
    protected virtual void __setDisabled() { }
}

/// <summary>Marks a section of a list. Derived ones tell their screen when the list switches them on or off, because then another section is seen.</summary>
public class ScrollBoxDivider : IScrollBoxItem
{
    private string mData = "";

    public string Data => mData;

    /// <summary>Whether being hidden, or being shown, counts.</summary>
    public bool CheckDisable { protected get; set; }
    public bool CheckEnable { protected get; set; }

    /// <summary>The divider becomes as high as the box.</summary>
    public void configure(string data, ScrollBox scrollbox)
    {
        mData = data;
        RectNode.SetSize(RectNode.Rect.Size with { Y = scrollbox.OriginalArea.Y });
    }
}
