using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Scripts;

/// <summary>A request to run a script. Several requests can share one script, which ends when the last of them is withdrawn.</summary>
/// <param name="Id">The id for withdrawing the request.</param>
/// <param name="ConfigId">The id of the <see cref="BattlePandoraConfig"/> that was started.</param>
public readonly record struct PandoraRunner(int Id, int ConfigId, int ScriptId);
