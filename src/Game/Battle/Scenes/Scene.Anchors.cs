namespace Stonewake.Game.Battle.Scenes;

/// <summary>Where both sides stand. A battle without a stage needs no places.</summary>
public sealed partial class Scene
{
    private void PlaceAnchors()
    {
        if (CurrentScenario is null) return;
        var suffix = CurrentSceneConfig is { AnchorAlliesSuffix: { Length: > 0 } given } ? given : "AnchorAlly";
        Place(ref alliesAnchor, Counted(mAlliesMgr, suffix), mAlliesMgr, AllyAvatar);
        var enemies = CurrentSceneConfig is { AnchorBossName: { Length: > 0 } name } ? name
            : Counted(mEnemiesMgr, IsBossWave ? "AnchorBoss" : IsBossOrMiniBossWave ? "AnchorMiniboss" : "AnchorEnemy");
        BringTrunk();
        Place(ref enemiesAnchor, enemies, mEnemiesMgr, EnemyAvatar);
        CurrentScenario.updateSceneAnchors(alliesAnchor, enemiesAnchor);
        if (attackAllTip == null && Load("UI/Prefabs/InGame/AttackAllTip") is var tip && tip != null)
        {
            World.Current.Scenes.Keep(tip);
            attackAllTip = tip.Get<AttackAllTip>();
        }
    }

    /// <summary>What a boss has guarded waits out of sight, so that nothing has to be loaded when it falls.</summary>
    private void BringTrunk()
    {
        if (mGOObject != null || View is null || IsSimulator || !Mode.BossGuardsTrunk || !IsBossWave || !CurrentSceneConfig!.IsLastWave) return;
        if (!AnimatedObjectLoader.load4Scene("chest").Exists(out var trunk)) return;
        mGOObject = trunk.Get<AnimatedObject>();
        trunk.SetActive(false);
    }

    private static string Counted(CharactersManager team, string name) => FormattableString.Invariant($"{team.Units.Count}{name}");

    /// <summary>An unknown place leaves everybody where they are.</summary>
    private void Place(ref SceneAnchors? anchor, string name, CharactersManager team, Avatar? avatar)
    {
        if (team.Units.Count is 0 or > MostUnits) return;
        var made = Load("Scene/Anchors/" + name + (IsPVP ? "PVP" : ""));
        if (made == null) return;
        // The place may still be on its way and replace everything that does not stay.
        World.Current.Scenes.Keep(made);
        var before = anchor;
        anchor = made.GetOrAdd<SceneAnchors>();
        anchor.create(team.Units, avatar, team == mEnemiesMgr && mGOObject != null ? mGOObject.Owner : null);
        if (before != null) before.Owner.Destroy();
    }

    /// <summary>A place that the wave names holds so many only. The same place for one more has the next number.</summary>
    private bool MakeRoomForAnotherEnemy()
    {
        if (CurrentSceneConfig is not { AnchorBossName: { Length: > 0 } name } config) return true;
        if (!int.TryParse(name[..1], out var places)) return false;
        var larger = FormattableString.Invariant($"{places + 1}{name[1..]}");
        if (World.Current.Assets.Load<ObjectTemplate>("Scene/Anchors/" + larger) == null) return false;
        config.AnchorBossName = larger;
        return true;
    }

    private static SceneObject? Load(string path)
    {
        var template = World.Current.Assets.Load<ObjectTemplate>(path);
        return template == null ? null : template.Create();
    }
}
