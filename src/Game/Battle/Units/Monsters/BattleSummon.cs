using Frameward.Game.Battle.Ai;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Units.Monsters;

/// <summary>A temporary unit that is summoned by a script.</summary>
public class BattleSummon : BattleActor
{
    private string? _configIdText;

    private const int UnlimitedLifetime = -1;

    /// <summary>Elapsed lifetime in ms.</summary>
    protected int runtime;

    /// <summary>Configuration of the summon. Null for a <see cref="BattleAttractSummon"/>.</summary>
    public SummonConfig? config { get; private set; }

    /// <param name="binding">The summon's parent object, or null if the room is the parent. The summon is removed when its parent object is destroyed.</param>
    public void Create(SummonConfig conf, UNIT_CAMP uc, SceneObject? binding)
    {
        config = conf;
        InitData(conf, uc, binding);
        SetScale(FVector3.one * (conf.scale / 100f));
        PlaySpawnEffectAndFinishCreation(conf.birthEffect);
    }

    /// <summary>Updates the summon. Returns false during hitstop or if the summon is not alive.</summary>
    public override bool UpdateLogic(int delta)
    {
        if (Avatar.m_RootTransform is not { IsValid: true } root)
        {
            ReadyRemove();
            return false;
        }
        if (!base.UpdateLogic(delta))
            return false;

        Agent ??= root.Add<MainAgent>();
        if (AIEnable)
            Agent.UpdateLogic(delta);
        if (UnitData.summonData!.lifetime != UnlimitedLifetime)
            UpdateBehavior(delta);
        return true;
    }

    /// <summary>Returns the summon's state for the room's checksum. The server compares the checksums of all clients to detect desyncs.</summary>
    public BattleActorSyncCheckData GetSyncData()
    {
        var data = CreateCommonSyncData();
        data.name = _configIdText ??= config?.id.ToString() ?? "";
        return data;
    }

    /// <summary>Removes the summon when its lifetime ends. Not called for summons with an unlimited lifetime.</summary>
    protected virtual void UpdateBehavior(int delta)
    {
        runtime += delta;
        if (runtime >= UnitData.summonData!.lifetime)
            ReadyRemove();
    }

    protected void InitData(SummonConfig conf, UNIT_CAMP uc, SceneObject? binding)
    {
        UnitData = BattleUnitData.GetSummonAttribute(this, conf);
        Avatar.Create(conf, binding ?? CurScene.MonsterNode!);
        Camp = uc;
    }

    /// <summary>Plays the spawn effect. Until the effect ends, the summon is invisible and does not count as alive.</summary>
    protected void PlaySpawnEffectAndFinishCreation(SummonConfig.BirthEffect? birthEffect)
    {
        if (birthEffect == null)
        {
            OnCreateFinished();
            return;
        }
        if (!string.IsNullOrEmpty(birthEffect.effect))
            BattleView.Effects.SpawnEffect(birthEffect.effect, Avatar.m_RootTransform, false, 0);
        Avatar.HideModel();
        TimerController.AddTimer("summonCreate", Math.Max(birthEffect.time, 0), _ =>
        {
            Avatar.ShowModel();
            OnCreateFinished();
        });
    }
}
