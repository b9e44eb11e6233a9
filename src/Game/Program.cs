Console.WriteLine("Trillium");
