namespace Stonewake.Game.Graphics;

/// <summary>Runs a chain of simple steps over the picture of a camera.</summary>
public sealed class PostProcessList : CameraEffect
{
    public enum EPostProcess { Downsample, Upsample, Blur }

    private readonly List<IPostProcess> m_vPostProcesses = [];

    [TemplateField] public List<EPostProcess> m_PostProcessesEnum { get; set; } = [];

    public override bool IsNeeded => m_vPostProcesses.Count > 0;

    public void RefreshList()
    {
        Forget();
        foreach (var kind in m_PostProcessesEnum)
            if (Enum.IsDefined(kind))
                m_vPostProcesses.Add(kind == EPostProcess.Blur ? new PostProcessBlur() : kind == EPostProcess.Upsample ? new Upsample() : new Downsample());
    }

    public override void OnPicture(GraphicsDevice device, PictureTarget source, PictureTarget? target)
    {
        var current = source;
        foreach (var step in m_vPostProcesses) current = step.Blit(device, current);
        device.Pass(current, target);
    }

    protected override void OnCreated() => RefreshList();
    protected override void OnDestroyed() => Forget();

    private void Forget()
    {
        foreach (var step in m_vPostProcesses) step.Release();
        m_vPostProcesses.Clear();
    }
}

/// <summary>One step. It keeps its picture for the next frame.</summary>
public abstract class IPostProcess
{
    private PictureTarget? returnValue;

    public PictureTarget Blit(GraphicsDevice device, Texture input)
    {
        var (width, height) = SizeFor(input.Width, input.Height);
        if (returnValue == null || returnValue.Width != width || returnValue.Height != height)
        {
            Release();
            returnValue = new PictureTarget(width, height);
        }
        device.Pass(input, returnValue, m_kMaterial);
        return returnValue;
    }

    public void Release()
    {
        if (returnValue.Exists()) returnValue.Release();
        returnValue = null;
    }

    protected virtual SurfaceMaterial? m_kMaterial => null;
    protected virtual (int Width, int Height) SizeFor(int width, int height) => (width, height);
}

public sealed class Downsample : IPostProcess
{
    protected override (int Width, int Height) SizeFor(int width, int height) => (width / 2, height / 2);
}

public sealed class Upsample : IPostProcess
{
    protected override (int Width, int Height) SizeFor(int width, int height) => (width * 2, height * 2);
}

public sealed class PostProcessBlur : IPostProcess
{
    protected override SurfaceMaterial? m_kMaterial { get; } = World.Current.Assets.Load<SurfaceMaterial>("Shaders/PostProcess/Materials/BlurMaterial");
}
