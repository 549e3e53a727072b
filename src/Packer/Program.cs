Console.Error.WriteLine("usage: Packer pack CONTENT OUT");
return 2;
