using Stonewake.Engine.Ui;

namespace Stonewake.Game.ActionsEditor.Widgets;

/// <summary>Three curves to choose from: slow at first, even, or slow in the end.</summary>
public sealed class AEEffectCurveLogic : Component
{
    [Part("Curve01Button")] private PushButton m_kCurve01Button = null!;
    [Part("Curve02Button")] private PushButton m_kCurve02Button = null!;
    [Part("Curve03Button")] private PushButton m_kCurve03Button = null!;

    public event Action<int>? OnItemSelected;

    private PushButton[] Buttons => [m_kCurve01Button, m_kCurve02Button, m_kCurve03Button];

    /// <summary>Other numbers than 0, 1 and 2 leave everything as it is.</summary>
    public void SetCurrentSelected(int iIndex)
    {
        if (iIndex is < 0 or > 2) return;
        for (var i = 0; i < Buttons.Length; i++) UIUtils.enableButton(Buttons[i].Owner, i == iIndex);
    }

    protected override void OnCreated()
    {
        for (var i = 0; i < Buttons.Length; i++)
        {
            var index = i;
            Buttons[i].Clicked += () =>
            {
                SetCurrentSelected(index);
                OnItemSelected?.Invoke(index);
            };
        }
    }
}
