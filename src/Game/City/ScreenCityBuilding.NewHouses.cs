using Stonewake.Game.City.Buildings;

namespace Stonewake.Game.City;

/// <summary>Houses that have opened since the player was last in the town: he is led there, and sees their colours come back.</summary>
public sealed partial class ScreenCityBuilding
{
    private const float UntilThere = 0.8f, Awakening = 1.2f, AfterIt = 0.9f, Falling = 4;

    private readonly Queue<IScreenCityBuilding> newHouses = new();
    private Routine? opening;

    /// <summary>Lessons wait for it, too.</summary>
    private bool IsOpeningHouses => opening is { IsDone: false } || newHouses.Count > 0;

    private void FindNewHouses()
    {
        var (avatar, last) = (AvatarManager.Instance, Seen.TownSeenAtLevel);
        // Whoever comes for the first time finds all of it new, and lessons lead to houses themselves.
        if (last > 0 && last < avatar.Level && !TutorialManager.Instance.IsTeaching && LaunchSettings.Current.GreetsPlayer)
            foreach (var house in mBuildings.Where(house => avatar.isBuildingObtained(house.Type) && avatar.unlockLevel(house.Type) > last)
                .OrderBy(house => avatar.unlockLevel(house.Type)))
            {
                house.Awake(0);
                newHouses.Enqueue(house);
            }
        // Whoever leaves before a house has opened sees it when he comes back.
        if (newHouses.Count == 0) Seen.TownSeenAtLevel = avatar.Level;
    }

    /// <summary>One after the other, and before anything else is told.</summary>
    private bool OpensHouses()
    {
        if (opening is { IsDone: false }) return true;
        if (!newHouses.TryPeek(out var house)) return false;
        opening = Run(ShowNew(house));
        return true;
    }

    private IEnumerator<Wait?> ShowNew(IScreenCityBuilding house)
    {
        mArea.centerToBuilding(house);
        yield return Wait.Seconds(UntilThere);
        GameAudioManager.SharedInstance.PlayUISound(GlobalConstants.MENUS_SFX_FOLDER + "unlock");
        var texts = TranslationsManager.Instance;
        UIUtils.showBannerText(texts.get(CityBuildingManager.TID(house.Type, description: false)), texts.get("TID_HOUSE_OPENED"));
        Run(Celebrate());
        for (var time = 0f; time < Awakening; time += World.Current.Clock.GameDelta)
        {
            house.Awake(time / Awakening);
            yield return null;
        }
        house.Awake(1);
        // Not the player's level: he may have reached another one meanwhile.
        Seen.TownSeenAtLevel = AvatarManager.Instance.unlockLevel(newHouses.Dequeue().Type);
        yield return Wait.Seconds(AfterIt);
    }

    private IEnumerator<Wait?> Celebrate()
    {
        var confetti = UIUtils.CreateParticlesFor("Particles/2D/UIVFX/UIConfetti", Owner, "ui_confetti");
        yield return Wait.Seconds(Falling);
        if (confetti.Exists()) confetti.Destroy();
    }
}
