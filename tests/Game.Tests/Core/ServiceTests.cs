namespace Stonewake.Game.Tests.Core;

public sealed class ServiceTests
{
    private interface IBell
    {
        string Sound { get; }
    }

    private sealed record Bell(string Sound) : IBell
    {
        public Bell(string first, int times) : this(string.Concat(Enumerable.Repeat(first, times))) { }
    }

    [Fact]
    public void A_service_is_made_with_the_parameters_that_fit()
    {
        _ = new TestGame();
        Assert.Null(Service.Get<IBell>());
        Service.Bind<IBell>().To<Bell>()!.WithParams("ding", 2);
        Assert.Equal("dingding", Service.Get<IBell>()!.Sound);
        Assert.NotSame(Service.Get<IBell>(), Service.Get<IBell>());

        Service.Bind<IBell>().To<Bell>()!.WithParams(2, "ding");
        Assert.Null(Service.Get<IBell>());

        Service.Bind<IBell>().ToMethod((string sound) => new Bell(sound + "!"))!.WithParams("dong").AsSingleton();
        Assert.Equal("dong!", Service.Get<IBell>()!.Sound);
        Assert.Same(Service.Get<IBell>(), Service.Get<IBell>());

        Assert.Null(Service.Bind<IBell>().ToConstant("a text"));
        Assert.Null(Service.Get<IBell>());
    }
}
