/**
 * Occupations from the government's list. Each row contains the code, the name, a description, and
 * other names.
 */
export const occupationListText = `
11-1021 General and operations managers | Plan and direct the work of a company or of one of its sites. | Store manager, Shop manager, Operations director
11-2021 Marketing managers | Decide how products are priced and made known. | Brand manager, Promotions director
11-2022 Sales managers | Direct how products reach customers. | Sales director, Regional sales manager
11-3012 Administrative services managers | See to it that an office works. | Office services manager
11-3021 Computer and information systems managers | Direct the work on a company’s computers and programs. | IT director
11-3031 Financial managers | See to a company’s accounts, loans and investments. | Controller, Treasurer, Branch manager of a bank
11-3051 Industrial production managers | Direct what a plant makes. | Plant manager
11-3071 Transportation, storage and distribution managers | See to it that goods arrive. | Warehouse manager, Fleet manager
11-3121 Human resources managers | Direct hiring, pay and benefits. | Personnel director
11-9021 Construction managers | Plan and oversee what is built. | Site manager, General contractor
11-9051 Food service managers | Run a place that serves food and drinks. | Restaurant manager, Café manager, Catering manager
11-9111 Medical and health services managers | Run a clinic or a practice. | Practice manager, Clinic director
11-9141 Property managers | Rent out and look after buildings. | Landlord’s agent
13-1022 Wholesale and retail buyers | Buy goods to sell them on. | Grocery buyer, Purchaser
13-1041 Compliance officers | Check that rules are kept. | License inspector
13-1051 Cost estimators | Reckon what a piece of work will cost. | Construction estimator
13-1071 Human resources specialists | Find people, and look after them. | Recruiter, Benefits adviser
13-1111 Management analysts | Advise on how a company can work better. | Business consultant
13-1121 Meeting, convention and event planners | Prepare events from the first call to the last bill. | Event lead, Wedding planner
13-1151 Training and development specialists | Plan and give trainings for a company’s people. | Corporate trainer
13-1161 Market research analysts | Find out what customers want. | Survey analyst
13-2011 Accountants and auditors | Examine and prepare a company’s accounts. | CPA, Tax accountant
13-2052 Personal financial advisors | Advise people on their money. | Estate planner
13-2082 Tax preparers | Fill in tax returns for others.
15-1211 Computer systems analysts | Find out how computers can help with a task.
15-1232 Computer user support specialists | Help people with their computers. | Help desk technician
15-1244 Network and computer systems administrators | Keep networks and servers going. | System administrator
15-1252 Software developers | Design and write programs. | Programmer, App developer
15-1255 Web and digital interface designers | Design how pages look and work. | Web designer
15-2051 Data scientists | Draw conclusions from large amounts of data.
17-1011 Architects | Design buildings.
17-2051 Civil engineers | Design roads, bridges and water supplies. | Structural engineer
17-2112 Industrial engineers | Improve how things are made. | Process engineer
17-2141 Mechanical engineers | Design engines, tools and machines.
17-3011 Architectural and civil drafters | Draw plans after architects’ and engineers’ notes. | CAD drafter
19-1012 Food scientists and technologists | Study what food is made of, and how it keeps. | Flavor chemist
19-4013 Food science technicians | Test food in a laboratory. | Food tester
21-1012 Educational and career counselors | Advise on schools and careers. | School counselor
21-1021 Child, family and school social workers | Help families in need. | Case worker
23-1011 Lawyers | Advise people on the law, and speak for them. | Attorney
23-2011 Paralegals and legal assistants | Prepare a lawyer’s cases.
25-2011 Preschool teachers | Teach children before they go to school. | Nursery teacher
25-2021 Elementary school teachers | Teach children the basics.
25-3021 Self-enrichment teachers | Teach what people learn for pleasure. | Cooking teacher, Dance teacher
25-4022 Librarians and media collections specialists | Run a library.
25-9042 Teaching assistants | Help a teacher in class.
27-1023 Floral designers | Arrange flowers. | Florist
27-1024 Graphic designers | Design print and pictures. | Logo designer
27-1026 Merchandise displayers and window trimmers | Arrange what shops show. | Window dresser
27-3031 Public relations specialists | Speak for a company in public. | Press officer
27-4021 Photographers | Take pictures. | Portrait photographer
29-1021 Dentists | Treat teeth and gums.
29-1051 Pharmacists | Hand out medicines, and advise on them. | Druggist
29-1141 Registered nurses | Care for patients, and plan that care. | Charge nurse
29-1292 Dental hygienists | Clean teeth, and look for signs of disease. | Oral hygienist
29-2052 Pharmacy technicians | Prepare medicines under a pharmacist.
29-2061 Licensed practical nurses | Care for patients under a registered nurse. | LPN
31-1121 Home health aides | Look after people in their homes. | Caregiver
31-1131 Nursing assistants | Help patients to wash, dress and eat. | Orderly
31-9091 Dental assistants | Prepare patients and instruments for the dentist. | Chairside assistant
31-9092 Medical assistants | Do a practice’s office work, and simple tests.
33-9032 Security guards | Guard a place. | Doorkeeper, Night watch
33-9092 Lifeguards | Watch over swimmers.
35-1011 Chefs and head cooks | Direct a kitchen, and often cook. | Head chef, Sous chef, Pastry chef
35-1012 Supervisors of food preparation and serving workers | Oversee people who prepare and serve food. | Kitchen supervisor
35-2011 Cooks, fast food | Prepare food from a short menu. | Fry cook
35-2014 Cooks, restaurant | Prepare soups, meats, vegetables and desserts. | Line cook, Grill cook
35-2021 Food preparation workers | Wash, peel and cut, without cooking. | Salad maker, Sandwich maker
35-3011 Bartenders | Mix and serve drinks. | Barkeeper
35-3023 Fast food and counter workers | Take orders at a counter, and serve them. | Barista, Counter attendant, Ice cream server
35-3031 Waiters and waitresses | Take orders at tables, and serve them. | Server, Cocktail waiter
35-9011 Dining room attendants and bartender helpers | Set and clear tables. | Busser
35-9021 Dishwashers | Clean dishes, kitchens and tools.
35-9031 Hosts and hostesses | Welcome guests, and lead them to their tables. | Maître d’
37-2011 Janitors and cleaners | Keep buildings clean. | Custodian
37-2012 Maids and housekeeping cleaners | Keep rooms clean. | Room attendant
37-3011 Landscaping and groundskeeping workers | Look after gardens and grounds. | Gardener
39-2021 Animal caretakers | Feed, groom and exercise animals. | Dog groomer
39-5012 Hairdressers, hairstylists and cosmetologists | Cut, wash and style hair. | Beautician
39-9011 Childcare workers | Look after children. | Nanny, Babysitter
39-9031 Exercise trainers | Show people how to keep fit. | Yoga teacher, Personal trainer
41-1011 Supervisors of retail sales workers | Oversee people who sell in a shop. | Shift lead, Department manager
41-2011 Cashiers | Take money, and give change. | Checker
41-2021 Counter and rental clerks | Take in repairs, and rent things out. | Dry cleaning clerk
41-2031 Retail salespersons | Sell goods in a shop. | Shop assistant, Sales clerk
41-3021 Insurance sales agents | Sell insurance. | Insurance broker
41-4012 Wholesale sales representatives | Sell goods to companies. | Sales representative
41-9022 Real estate sales agents | Sell and rent out houses for others. | Realtor
41-9041 Telemarketers | Sell by phone.
43-1011 Supervisors of office workers | Oversee an office’s work. | Office manager
43-3021 Billing and posting clerks | Write bills. | Invoice clerk
43-3031 Bookkeeping, accounting and auditing clerks | Keep a company’s accounts. | Bookkeeper, Accounts payable clerk
43-3051 Payroll and timekeeping clerks | Add up hours and pay. | Payroll administrator
43-4051 Customer service representatives | Answer customers’ questions and complaints. | Call center agent
43-4161 Human resources assistants | Keep records of a company’s people. | Personnel clerk
43-4171 Receptionists and information clerks | Welcome visitors, and answer the phone. | Front desk clerk
43-5021 Couriers and messengers | Carry letters and small goods. | Bicycle courier
43-5032 Dispatchers | Send out workers and vehicles. | Taxi dispatcher
43-5071 Shipping, receiving and inventory clerks | Check what comes in and goes out. | Receiving clerk
43-6014 Secretaries and administrative assistants | Write letters, and keep calendars. | Office assistant
43-9061 Office clerks, general | Do whatever an office needs. | File clerk
45-2092 Farmworkers and laborers, crops | Plant, tend and harvest. | Fruit picker
47-1011 Supervisors of construction workers | Oversee a building site. | Foreman
47-2021 Brickmasons and blockmasons | Lay bricks and blocks. | Bricklayer
47-2031 Carpenters | Build, set up and repair what is made of wood. | Framer, Cabinet installer
47-2051 Cement masons and concrete finishers | Pour and smooth concrete.
47-2061 Construction laborers | Do heavy work on building sites. | Demolition worker
47-2111 Electricians | Install and repair wires and lights. | Wireman
47-2141 Painters, construction and maintenance | Paint walls and bridges. | House painter
47-2152 Plumbers, pipefitters and steamfitters | Install and repair pipes. | Sprinkler fitter
47-2181 Roofers | Cover roofs. | Shingler
47-4011 Construction and building inspectors | Check that a building is safe.
49-3023 Automotive service technicians and mechanics | Repair cars. | Car mechanic
49-9021 Heating, air conditioning and refrigeration mechanics | Install and repair what heats or cools. | Furnace installer
49-9041 Industrial machinery mechanics | Repair a plant’s machines. | Oven repairer
49-9071 Maintenance and repair workers, general | Keep a building and what is in it in order. | Handyman
51-1011 Supervisors of production workers | Oversee people who make things. | Head baker, Line supervisor
51-3011 Bakers | Mix and bake ingredients to make breads, rolls, cookies, cakes and pies. | Bread maker, Cake baker, Pastry baker, Bagel maker
51-3021 Butchers and meat cutters | Cut and trim meat for sale. | Meat carver
51-3022 Meat, poultry and fish cutters and trimmers | Cut meat and fish by hand in a plant. | Fish filleter
51-3092 Food batchmakers | Run machines that mix food. | Candy maker, Cheese maker, Pasta maker
51-4121 Welders, cutters, solderers and brazers | Join metal. | Pipe welder
51-6011 Laundry and dry-cleaning workers | Wash and clean clothes and linen.
51-6031 Sewing machine operators | Sew with machines. | Seamstress
51-9061 Inspectors, testers, sorters, samplers and weighers | Look for faults in what is made. | Quality inspector
51-9111 Packaging and filling machine operators | Run machines that pack. | Bottler
53-1047 Supervisors of transportation workers | Oversee people who move goods or passengers. | Delivery manager
53-3031 Driver/sales workers | Bring goods to customers, and take the money. | Pizza delivery driver, Bread route driver
53-3032 Heavy and tractor-trailer truck drivers | Drive trucks of more than 13 tons. | Long-haul driver
53-3033 Light truck drivers | Drive vans and small trucks. | Delivery driver, Van driver
53-3053 Shuttle drivers and chauffeurs | Drive people. | Limousine driver
53-7051 Industrial truck and tractor operators | Move goods in a warehouse. | Forklift driver
53-7062 Laborers and freight, stock and material movers | Move goods by hand. | Loader
53-7065 Stockers and order fillers | Fill shelves, and gather what was ordered. | Stock clerk, Shelf stocker
`;
