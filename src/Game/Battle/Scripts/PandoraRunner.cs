using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

/// <summary>Represents one request to run a script. The script ends when its last runner is removed.</summary>
/// <param name="Id">The id with which the runner can be removed.</param>
/// <param name="ConfigId">The id of the <see cref="BattlePandoraConfig"/> that was started.</param>
public readonly record struct PandoraRunner(int Id, int ConfigId, int ScriptId);
