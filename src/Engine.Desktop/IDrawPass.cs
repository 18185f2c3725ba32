namespace Stonewake.Engine.Desktop;

/// <summary>One layer of the picture. Passes draw in the order in which the host was given them: the scene first, the interface last.</summary>
public interface IDrawPass : IDisposable
{
    void Draw();
}
