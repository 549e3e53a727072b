namespace Frameward.ContentPipeline;

/// <summary>What whole numbers stand for: the same word for a parameter that asks for one and for a value that is one. Null where nobody can say.</summary>
internal static class Meanings
{
    public const string Unit = "a unit", Uid = "the uid of a script";

    private const string Skill = "a skill", SkillHash = "a skill hash", Buff = "a buff", BuffHash = "a buff hash";

    public static string? OfParameter(string? name) => name switch
    {
        "unitId" or "ownerId" or "actorId" or "casterId" or "targetId" or "entityId" or "attackerId" or "victimId" or "checkUnitId" or "targetUnitId" => Unit,
        "skillId" or "skillInitialId" or "initialSkillId" or "initSkillId" => Skill,
        "skillHash" or "skillHashCode" => SkillHash,
        "buffId" => Buff,
        "buffHash" => BuffHash,
        "pandoraUid" or "pandoraUId" => Uid,
        _ => null,
    };

    /// <summary>For the words by which an event tells a value.</summary>
    public static string? OfWord(string word) => word switch
    {
        "target" or "attacker" or "caster" or "projectile" or "monster" or "servant" or "the unit itself" or "on whom" => Unit,
        "skill" or "initial id" or "skill as it is cast" => Skill,
        "skill hash" => SkillHash,
        "buff" => Buff,
        "buff hash" => BuffHash,
        _ => word.Split(' ')[0] switch { "who" => Unit, "uid" => Uid, _ => null },
    };
}
