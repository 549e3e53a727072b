using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Units.Monsters;

/// <summary>
/// Unused. A purely decorative monster. When the local player's hero comes near, it flies a short arc to the right and lands again. It has a model but no
/// combat attributes.
/// </summary>
public sealed partial class FastHangupMonster : BattleActor
{
    private const int FlyAwayTriggerDistance = 29999;

    private MonsterConfig? m_MonsterConfig;

    public bool isUp { get; private set; }

    /// <summary>Creates the monster. Its scene must already be set.</summary>
    public void Create(int id)
    {
        m_MonsterConfig = DataManager.GetContainer<MonstersConfig>().GetData(id)
            ?? throw new ArgumentException($"Monster {id} does not exist in MonstersConfig", nameof(id));
        Avatar.Create(m_MonsterConfig, CurScene.MonsterNode!);
        SetScale(new FVector3(m_MonsterConfig.scale, m_MonsterConfig.scale, m_MonsterConfig.scale));
        OnCreateFinished();
        AniController!.PlayAnim("action_idle");
    }

    public override bool UpdateLogic(int delta)
    {
        AniController?.Update(delta);
        UpdateActionState(delta);
        if (isUp || CurScene.MainActor is not { } hero || Math.Abs(hero.GetPosition().x - m_Position.x) > FlyAwayTriggerDistance)
            return true;

        AniController?.PlayAnim("action_float");
        isUp = true;
        PlayFlyAwayAnimation(BattleRandom.RandomRange(3, 6));
        return true;
    }

    public override void UpdatePosition(int delta) { }

    /// <summary>Sets the monster's position without checking for walls or the floor.</summary>
    public override void SetPosition(FVector3 pos, bool immediate)
    {
        if (pos == m_Position)
            return;
        m_Position = pos;
        if (immediate)
            UpdatePositionGraphic(1);
    }

    public override string GetBaseAnimClipPath() => m_MonsterConfig?.aniClipPath ?? "";

    public override string? GetBaseAnimClipName(string aniState) => GetMonsterClipPath(m_MonsterConfig!, m_MonsterConfig!.birthAnim, aniState);
}
