namespace Frameward.Game.Battle.Units.Monsters;

public partial class BattleMonster
{
    public override string? GetBaseAnimClipName(string aniState)
    {
        var config = monsterData.config;
        return aniState switch
        {
            "action_idle" => ClipOf(config.idleAniNames),
            "action_run" => ClipOf(config.runAniNames),
            "action_birth" => InFolder(config.birthAnim),
            _ => InFolder(base.GetBaseAnimClipName(aniState)),
        };
    }

    public override string GetBaseAnimClipPath() => monsterData.config.aniClipPath ?? "";

    public override void AddShadow()
    {
        if (monsterType is MONSTER_TYPE.Summon or MONSTER_TYPE.Invisible)
            return;
        var config = monsterData.config;
        if (m_Shadow == null)
        {
            if (config.shadowScale is { } scale)
                m_ShadowScale = new Vec3(scale.x, scale.y, scale.z);
            m_Shadow = SpawnShadow(string.IsNullOrEmpty(config.shadowRes) ? "EF_Common_JDGQ_1" : config.shadowRes);
        }
        if (config.shadowOffset is { } offset)
            m_ShdowOffset = new Vec3(offset.x, offset.y, offset.z);
        base.AddShadow();
    }

    /// <summary>The monster around which a dragon conference level turns.</summary>
    public bool IsDrangonConferenceMain() =>
        BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.DragonConference && !HasMaster() && CurScene.MainActor is { } hero && hero.IsEnemy(this);
}
