using Stonewake.Engine.Ui;

namespace Stonewake.Game.Platform.Web;

/// <summary>Questions and support: a site of its own over the game. Where the settings name none, the game's server has the pages, so that they
/// can be read without internet.</summary>
public sealed class HLPXManager : Component
{
    private const string Template = "HLPXCanvas";

    public enum EHLPXEnvironment { E_HLPX_DEV, E_HLPX_PROD }

    private string m_Environment = "", m_Country = "";
    private bool m_Initialised;
    private HLPXManagerImpl? m_HLPXManagerImpl;

    public static HLPXManager SharedInstance => GameContext.SharedInstance.AddMainComponent<HLPXManager>();

    public bool IsViewOpened => m_HLPXManagerImpl.Exists() && m_HLPXManagerImpl.IsOpen;

    /// <summary>Only the first call counts.</summary>
    public void Initialise(EHLPXEnvironment env, string country)
    {
        if (m_Initialised) return;
        (m_Environment, m_Country, m_Initialised) = (env == EHLPXEnvironment.E_HLPX_PROD ? "PROD" : "DEV", country, true);
    }

    /// <param name="uid">By which the support service knows the game.</param>
    /// <param name="left">Margins are in units of the interface.</param>
    /// <param name="isAutoDestroyable">Nothing is left of the view once it is closed.</param>
    public void OpenView(string uid, int left, int top, int right, int bottom,
        bool useNavBar, bool isAutoDestroyable, string strLanguage, bool bIsPayer, string strMiscData)
    {
        if (!m_Initialised || !World.Current.Assets.Load<ObjectTemplate>(Template).Exists(out var template)) return;
        var canvas = template.Create();
        if (!canvas.FindChild("HLPXManager").Exists(out var child) || !child.Get<HLPXManagerImpl>().Exists(out var view))
        {
            canvas.Destroy();
            return;
        }
        m_HLPXManagerImpl = view;
        UIManager.Instance.addElementToLayer(canvas, UIManager.eUILayer.E_FRONT_UI, keepTransform: false);
        (view.environment, view.country, view.hlpxUID, view.language) = (m_Environment, m_Country, uid, strLanguage);
        (view.inGamePlayerID, view.vexoID) = (GameSessionManager.SharedInstance.GetUID(), VEXOManager.SharedInstance.GetProfileID());
        (view.payer, view.misc) = (bIsPayer, strMiscData);
        view.setErrorInfoPageFile("HLPXErrorInfoPage");
        view.setUseNavBar(useNavBar);
        view.init(left, top, right, bottom);
        view.setAutonomous(isAutoDestroyable);
        view.showHlpx();
    }

    public void DiscardView()
    {
        if (m_Initialised && m_HLPXManagerImpl.Exists()) m_HLPXManagerImpl.discardHlpx();
    }

    public void back()
    {
        if (m_HLPXManagerImpl.Exists()) m_HLPXManagerImpl.back();
    }
}
