using static Stonewake.Game.Assets.AssetBundlesManager;

namespace Stonewake.Game.Tools;

/// <summary>Something that the running game can try out on this device.</summary>
public abstract class UnitTest(string? name, Action<bool>? onDone = null)
{
    private double m_timeStartAt = -1;

    public string Name => name ?? GetType().Name;
    public bool HasStarted => m_timeStartAt >= 0;
    public bool IsDone { get; private set; }
    public bool GetHasPassed { get; private set; }

    public void Perform()
    {
        IsDone = false;
        m_timeStartAt = World.Current.Clock.RealTime;
        ExtendedPerform();
    }

    protected abstract void ExtendedPerform();

    protected void NotifyPasses(bool success)
    {
        (IsDone, GetHasPassed) = (true, success);
        Debug.TaggedLog("Tests",
            FormattableString.Invariant($"************ {Name} has passed = {success} time spent = {World.Current.Clock.RealTime - m_timeStartAt:0.###}"));
        onDone?.Invoke(success);
    }
}

/// <summary>Tests that run one after the other, those that should fail last.</summary>
public sealed class UnitTestBatch(string name)
{
    private readonly List<UnitTest> m_successTest = [], m_failTest = [];

    public string Name => name;

    public void AddTest(UnitTest test, bool successExpected) => (successExpected ? m_successTest : m_failTest).Add(test);

    public void AddBatch(UnitTestBatch other)
    {
        m_successTest.AddRange(other.m_successTest);
        m_failTest.AddRange(other.m_failTest);
    }

    /// <summary>To be called again and again. True when all are done.</summary>
    public bool Step()
    {
        var running = m_successTest.Count > 0 ? m_successTest : m_failTest;
        if (running.Count == 0) return true;
        if (!running[0].HasStarted) running[0].Perform();
        if (running[0].IsDone) running.RemoveAt(0);
        return m_successTest.Count + m_failTest.Count == 0;
    }
}

/// <summary>Loads a bundle, and something from it, and compares what comes of it.</summary>
/// <param name="loadSync">Also loads the asset. Otherwise the bundle is enough.</param>
public sealed class AssetBundlesUnitTest(string? name, string assetBundleId,
    string assetName, bool loadSync, EResult expectedResult, Action<bool>? onDone = null)
    : UnitTest(name, onDone)
{
    protected override void ExtendedPerform() => Instance.LoadAssetBundleAndDependencies(assetBundleId, OnLoadDone);

    private void OnLoadDone(EResult result)
    {
        if (result == EResult.Success && loadSync && Instance.LoadAsset<Asset>(assetBundleId, assetName) == null) result = EResult.Error_Asset_Not_Found_In_AB;
        NotifyPasses(result == expectedResult);
    }
}

/// <summary>Asks the service locator for services that were bound in every way.</summary>
public sealed class ServiceTest(string? name = null) : UnitTest(name)
{
    private interface ITest;

    private sealed class Test1 : ITest
    {
        public Test1(int first) => _ = first;
        public Test1(int first, float second) => _ = (first, second);
    }

    private sealed class Test2 : ITest;

    protected override void ExtendedPerform()
    {
        Service.Bind<ITest>().To<Test2>();
        var passes = Service.Get<ITest>() is Test2 && Service.Get<ITest>() != Service.Get<ITest>();
        Service.Bind<ITest>().To<Test2>()!.AsSingleton();
        passes &= Service.Get<ITest>() is { } only && only == Service.Get<ITest>();
        var ready = new Test2();
        Service.Bind<ITest>().ToConstant(ready);
        passes &= Service.Get<ITest>() == ready;
        Service.Bind<ITest>().ToMethod(static (int number) => new Test1(number))!.WithParams(10);
        passes &= Service.Get<ITest>() is Test1;
        Service.Bind<ITest>().To<Test1>()!.WithParams(10, 9f).AsSingleton();
        passes &= Service.Get<ITest>() is Test1;
        Service.Unbind<ITest>();
        NotifyPasses(passes && Service.Get<ITest>() is null);
    }
}
