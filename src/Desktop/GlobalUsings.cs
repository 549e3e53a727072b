global using Frameward.Engine;
global using Frameward.Numbers;
global using Model = Frameward.Engine.Model;
global using Camera = Frameward.Engine.Camera;
