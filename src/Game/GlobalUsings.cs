global using Frameward.Engine;
global using Frameward.Game.Config.Kinds;
global using Frameward.Game.Shell.Common;
global using Frameward.Game.Shell.Logging;
global using Frameward.Numbers;
