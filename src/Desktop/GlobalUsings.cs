global using Frameward.Desktop.Drawing.Figures;
global using Frameward.Desktop.Drawing.Interface;
global using Frameward.Desktop.Drawing.Scenery;
global using Frameward.Engine;
global using Frameward.Numbers;
global using Camera = Frameward.Engine.Camera;
global using Model = Frameward.Engine.Model;
