using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Ranks;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Attributes;

/// <summary>Unused. A talent at a specific level. While active, it grants attributes and can run a battle script.</summary>
public sealed class BattleTalent : AttributeBonusSource
{
    private int pandoraRunnerId;

    /// <summary>
    /// Creates a talent from its id. It currently has no effect, because the TalentsConfig table is not loaded (see <see cref="DataManager.InitList"/>).
    /// </summary>
    public BattleTalent(BattleActor actor, int confId, int lv) : this(actor, DataManager.FindContainer<TalentsConfig>()?.GetData(confId), lv)
    {
    }

    public BattleTalent(BattleActor actor, TalentConfig? row, int lv) : base(actor)
    {
        (config, level) = (row, lv);
        foreach (var attr in row?.attrs ?? [])
        {
            var field = ObjectPool<PropertyField>.Alloc();
            field.Set(attr.propType, attr.subPropType, level * attr.grownParam);
            AddPf((int)ATTR_OVERLAY_TYPE.FixNumAdd, field);
        }
    }

    public TalentConfig? config { get; }
    public int level { get; }

    public void PutOn()
    {
        ApplyBonuses();
        if (config is { pandoraId: not 0 })
            pandoraRunnerId = Actor.PandoraController.OpenPandora(Actor, config.pandoraId, []);
    }

    public void PutOff()
    {
        RemoveBonuses();
        if (config is not { pandoraId: not 0 })
            return;
        Actor.PandoraController.ClosePandoraByUid(pandoraRunnerId);
        Actor.PandoraController.UpdateDispose();
    }
}
