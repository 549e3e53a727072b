global using Frameward.Packer;
