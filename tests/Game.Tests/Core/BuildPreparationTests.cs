using System.Xml.Linq;
using Stonewake.Engine;
using Stonewake.Game.Core.Builds;

namespace Stonewake.Game.Tests.Core;

public sealed class BuildPreparationTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    private static ZephraSettings Settings() => new()
    {
        m_strBundleDEV = "stonewake.development", m_kAndroidNormalPermissions = ["INTERNET"], m_strGameCenterAppAmazon = ["a"],
        m_googleServicesConfigFile = """
        {
            "project_info": { "project_number": "77", "project_id": "stones", "firebase_url": "https://stones.example" },
            "client":
            [
                { "client_info": { "android_client_info": { "package_name": "another" } }, "oauth_client": [{ "client_type": 3, "client_id": "theirs" }] },
                {
                    "client_info": { "mobilesdk_app_id": "1:77", "android_client_info": { "package_name": "stonewake.development" } },
                    "oauth_client": [{ "client_type": 1, "client_id": "phone" }, { "client_type": 3, "client_id": "web & more" }],
                    "api_key": [{ "current_key": "key" }]
                }
            ]
        }
        """,
    };

    [Fact]
    public void Only_what_the_manifest_holds_asks_for_a_new_one()
    {
        var made = Settings();
        (Action<ZephraSettings> Change, bool IsNeeded)[] changes =
        [
            (static settings => settings.m_strLocalServerURL = ["elsewhere"], false),
            (static settings => settings.m_strGameCenterAppAmazon = ["b"], false),    // of the other store
            (static settings => settings.m_bAndroidDebuggable = true, true),
            (static settings => settings.m_kAndroidNormalPermissions = ["NFC"], true),
            (static settings => settings.m_strAndroidServerClientIDs = ["new"], true),
        ];
        foreach (var (change, isNeeded) in changes)
        {
            var now = made.Clone();
            change(now);
            Assert.Equal(isNeeded, now.CheckAndroidManifestUpdateNeeded(made));
        }
    }

    [Fact]
    public void The_services_file_gives_the_build_its_ids()
    {
        var (settings, folder) = (Settings(), game.World.Device.DataFolder);
        Assert.True(settings.UpdateGoogleServicesConfig(folder));
        Assert.Equal(("77", "web & more"), (settings.m_strGameCenterAppGoogle[0], settings.m_strAndroidServerClientIDs[0]));
        var texts = XDocument.Load(Path.Combine(folder, "Assets/Plugins/Android/res/values/google-services.xml")).Root!.Elements()
            .ToDictionary(static text => text.Attribute("name")!.Value, static text => text.Value);
        Assert.Equal((8, "web & more", "1:77", "key"), (texts.Count, texts["default_web_client_id"], texts["google_app_id"], texts["google_api_key"]));
        settings.m_strBundleDEV = "nobody";
        Assert.False(settings.UpdateGoogleServicesConfig(folder));
    }

    /// <summary>The game goes on without them, and says why.</summary>
    [Theory]
    [InlineData("{ \"m_strBundleDEV\": ")]
    [InlineData("{ \"m_strLocalServerURL\": null }")]
    [InlineData("{ \"m_kGameShaders\": { \"m_kGameShadersInfo\": null } }")]
    public void Damaged_settings_are_none(string text)
    {
        var folder = Directory.CreateDirectory(game.World.Device.DataFolder).FullName;
        File.WriteAllText(Path.Combine(folder, "ZephraSettings.json"), text);
        _ = new HeadlessHost(new AssetFolder(folder));
        Assert.Null(ZephraSettings.Current);
    }

    [Theory]
    [InlineData("1.4.2", "1.5.0")]
    [InlineData("1.9", "1.10")]
    [InlineData("beta", "beta")]
    public void The_next_version_has_the_next_number(string version, string next) =>
        Assert.Equal(next, AndroidBuild.IncreaseMinorVersionNumber(version));

    [Fact]
    public void The_window_bears_the_game_s_name_in_the_player_s_language()
    {
        ZephraSettings.Current!.m_kLocalisedAppNames = [new() { m_strLanguageCode = "de", m_strAppShortName = "Steinwach" }];
        foreach (var (language, name) in new[] { ("de", "Steinwach"), ("fr", ZephraSettings.AppName) })
        {
            TranslationsManager.Instance.setLanguageFromISOString(language, persist: false);
            Assert.Equal(name, ((NoWindow)game.World.Window).Title);
        }
    }
}
